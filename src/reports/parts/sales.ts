import { listOf, type Answer, type Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { rawType } from '../../core/api/procedures'
import { acceptedRows } from '../../core/api/transport'
import { isEmpty, textOf } from '../../core/utils/values'
import { fromFunction, report, type ReportContext, type ReportDefinition, type CriteriaLink } from '../engine'
import type { Source } from '../engine/sources'

/** Shared by the sales reports. Their criteria are the sales line `lx`, the level `fl` and the period `zq`, `zqid`. */

export const salesSearch = (page: string, periodType?: string): CriteriaLink => ({
  page,
  callback: 'mSearchmyxsjeCallBack',
  // A line of the user's own is the only one offered, also after a search without any.
  extras: ({ lx = '', ownLine }) => ({
    jstr: JSON.stringify({ text: ownLine || lx }),
    trigger: ownLine ? 1 : 0,
    flag: periodType,
  }),
})

async function loadSeller({ api }: ReportContext): Promise<Row | undefined> {
  const user = await signedInUser(api)
  return (
    user && {
      ...user,
      in_employee_id: user.employeeID,
      in_dep_station_id: user.employeeStationID,
      in_dep_id: user.employeeDeptID,
      in_object_id: '',
    }
  )
}

/** The id of the user's own entry in a ranking: their post or department, depending on the level. */
function ownObject(level: unknown, state: Row) {
  if (level === '代表') return state.in_dep_station_id
  return level === '片区' || level === '省区' ? state.in_dep_id : ''
}

const defaultsOf = (context: ReportContext, reportSet?: number) =>
  fromFunction('funclistquery_url2', 'getoachartreprotdefaultinfo', {
    in_oa_report_set_id: [
      rawType(context.api.name === 'views' ? 'integer ' : 'int '),
      ({ reportid }) => reportSet ?? reportid ?? '',
    ],
    in_dep_id: 'integer',
    in_dep_station_id: 'varchar',
    in_employee_id: 'varchar',
  })(context)

/** Keeps criteria that the user has chosen meanwhile. `in_object_id` always follows the default level. */
function applyDefaults(defaults: Row, state: Row) {
  const { station_lx, dep_lx } = defaults
  state.defaultLevel = textOf(station_lx)
  state.in_object_id = ownObject(station_lx, state) ?? ''
  state.ownLine = textOf(dep_lx)
  state.fl ??= state.defaultLevel
  state.lx ??= state.ownLine
  // The details of a post are opened with the period of their ranking.
  const { period_id, period_name } = isEmpty(state.stationid) ? defaults : state
  state.zqid ??= period_id ?? ''
  state.zq ??= textOf(period_name)
}

/** Loads the defaults first. With neither defaults nor chosen criteria, returns the outcome of that request. */
const afterDefaults =
  (source: Source, reportSet?: number): Source =>
  async (context) => {
    if (context.state.defaultLevel === undefined) {
      const outcome = await defaultsOf(context, reportSet)
      const [defaults] = acceptedRows(outcome)
      if (defaults) applyDefaults(defaults, context.state)
      else if (context.state.zq === undefined) return outcome
    }
    return source(context)
  }

export interface SalesReport extends Omit<ReportDefinition, 'rows'> {
  query: readonly [name: string, parameters: Parameters<typeof fromFunction>[2]]
  /** The report set whose defaults to use; by default the `reportid` extra. */
  reportSet?: number
}

/** A report that opens with the user's default criteria. */
export const salesReport = ({ query, reportSet, ...definition }: SalesReport) =>
  report({
    loadInitial: loadSeller,
    loadOnOpen: () => true,
    rows: { qelreport: afterDefaults(fromFunction('funclistquery_url2', ...query), reportSet) },
    caption: ({ zq }) => textOf(zq) + definition.title,
    describeCriteria: ({ zq }) => [zq],
    ...definition,
  })

export const ofPeriod = { in_period_id: ['integer', 'zqid'] } as const

const won = '胜利'

/** Adds a star to the winner's cell. Which column holds it is not fixed, so all are searched. */
export const withStars = (answer: Answer) =>
  listOf<Row>(answer)?.map((row): Row =>
    Object.fromEntries(Object.entries(row).map(([name, value]) => [name, value === won ? `${won}★` : value])),
  )

export const result = {
  label: '结果',
  tone: (value: unknown) => (value === `${won}★` ? 'good' : undefined),
} as const
