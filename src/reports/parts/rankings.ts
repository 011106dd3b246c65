import { amount, growth, Table, type Column } from '../engine'
import { ofPeriod, salesReport, salesSearch, type SalesReport } from './sales'

export const ofLevel = { ...ofPeriod, in_lx: ['varchar', 'lx'], in_fl: ['varchar', 'fl'] } as const
export const aroundUser = { ...ofLevel, in_object_id: 'integer' } as const

export interface Ranking extends SalesReport {
  /** The type of period that its criteria page offers. */
  periodType?: string
}

/** A ranking of representatives, areas or provinces, by default as a table. */
export const ranking = ({ periodType, ...definition }: Ranking) =>
  salesReport({
    criteria: salesSearch('myxsjeSearch', periodType),
    describeCriteria: ({ lx, fl, zq }) => [lx, fl, zq],
    view: Table,
    fixedColumns: true,
    ...definition,
  })

export const rank: Column = { label: '排名', type: 'number', width: 3.1 }
export const ranked = { order_no: rank, object_name: { label: '名称', width: 5.2 } }
/** Hidden initially: with six number columns they don't fit on a phone. */
export const departments = {
  dep_name: { label: '部门', hidden: true },
  up_dep: { label: '上级部门', hidden: true },
}
export const months = { m1: amount('第一月(元)'), m2: amount('第二月(元)'), m3: amount('第三月(元)') }
export const netGrowth = growth('净增长(元)')

/** Progress, already formatted by the server. */
export const progress: Column = { label: '进度', type: 'number', width: 4.6 }
