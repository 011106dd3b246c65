/*
 * Tabulates sales amounts at the chosen level; ofLevel sends no object id, which aroundUser would
 * add.
 */
import { amount } from '../engine'
import { ofLevel, rank, ranking } from '../parts/rankings'

export default ranking({
  title: '销售额排名',
  query: ['GetOAXSJEOrder ', ofLevel],
  columns: {
    order_no: rank,
    dep_name: { label: '名称', width: 5.6 },
    up_dap: { label: '上级部门', width: 6.4 },
    cur_dep: { label: '所在部门', width: 6.4 },
    je: amount('销售额(元)'),
  },
})
