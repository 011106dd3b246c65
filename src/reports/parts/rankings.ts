import { amount, growth, type Column } from '../engine'
import { isOwn, ofPeriod, salesReport, salesSearch, type SalesReport } from './sales'
import Standings from './Standings.vue'

export const ofLevel = { ...ofPeriod, in_lx: ['varchar', 'lx'], in_fl: ['varchar', 'fl'] } as const
export const aroundUser = { ...ofLevel, in_object_id: 'integer' } as const

export interface Ranking extends SalesReport {
  /** The kind of its periods. */
  flag?: string
}

/** Representatives, areas or provinces in the order of their figures; as a rule all in one table. */
export const ranking = ({ flag, ...definition }: Ranking) =>
  salesReport({
    criteria: salesSearch('myxsjeSearch', flag),
    says: ({ lx, fl, zq }) => [lx, fl, zq],
    view: Standings,
    isOwn,
    ...definition,
  })

export const rank: Column = { label: '排名', is: 'number', width: 3.6 }
export const ranked = { order_no: rank, object_name: { label: '名称', width: 5.6 } }
export const departments = { dep_name: '部门', up_dep: '上级部门' }
export const months = { m1: amount('第一月(元)'), m2: amount('第二月(元)'), m3: amount('第三月(元)') }
export const netGrowth = growth('净增长(元)')

/** A progress as the server has written it. */
export const progress: Column = { label: '进度', is: 'number', width: 5.4 }
