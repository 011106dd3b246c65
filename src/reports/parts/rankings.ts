import { amount, growth, Table, type Column } from '../engine'
import { ofPeriod, salesReport, salesSearch, type SalesReport } from './sales'

export const ofLevel = { ...ofPeriod, in_lx: ['varchar', 'lx'], in_fl: ['varchar', 'fl'] } as const
export const aroundUser = { ...ofLevel, in_object_id: 'integer' } as const

export interface Ranking extends SalesReport {
  /** The kind of its periods. */
  periodType?: string
}

/** Representatives, areas or provinces in the order of their figures; as a rule all in one table. */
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
/** Beside six figures these would leave a phone no room, so the user switches them on. */
export const departments = {
  dep_name: { label: '部门', hidden: true },
  up_dep: { label: '上级部门', hidden: true },
}
export const months = { m1: amount('第一月(元)'), m2: amount('第二月(元)'), m3: amount('第三月(元)') }
export const netGrowth = growth('净增长(元)')

/** A progress as the server has written it. */
export const progress: Column = { label: '进度', type: 'number', width: 4.6 }
