/*
 * Turns a ranking into a paged bar chart. The query takes its scope from `aroundUser`, and the
 * page index from `locate` in the state, or 0 when that is absent. `RankBars` draws the given
 * series, while `details` supplies the columns for a tapped bar.
 */
import { h } from 'vue'
import { textOf } from '../../core/utils/values'
import type { Column, Columns } from '../engine'
import type { Series } from '../engine/bars'
import type { Report } from '../engine/report'
import RankBars from './RankBars.vue'
import RankPaging from './RankPaging.vue'
import { aroundUser, ranking, type Ranking } from './rankings'

interface RankingChart extends Pick<Ranking, 'title' | 'periodType'> {
  functionName: string
  pagesize?: number
  series: readonly [Series, ...Series[]]
  /** Columns shown for a tapped bar. */
  details?: Columns
}

/**
 * `style` is spread last, so it can override both the default colour and what the column sets.
 */
export const bars = (name: string, column: Column, style?: Partial<Series>): Series => ({
  name,
  color: '#1660d6',
  ...column,
  ...style,
})

const heading: Column = {
  label: '名称',
  // With `order_no` 3, name 华东 and `zq` 5月 the heading reads "3.华东 5月".
  format: (name, { order_no, zq }) => `${textOf(order_no)}.${textOf(name)} ${textOf(zq)}`,
}

/** A paged ranking as a bar chart. Kept in its own file so that other reports don't load chart.js. */
export const rankingChart = ({ functionName, pagesize = 10, series, details, ...definition }: RankingChart) =>
  ranking({
    ...definition,
    query: [
      functionName,
      {
        ...aroundUser,
        in_pagesize: ['integer', () => pagesize],
        in_pageindex: ['integer', ({ locate }) => locate ?? 0],
      },
    ],
    view: ({ report }: { report: Report }) => h(RankBars, { report, series }),
    paging: RankPaging,
    columns: details ? { object_name: heading, ...details } : {},
    emptyText: '这一页没有排名',
  })
