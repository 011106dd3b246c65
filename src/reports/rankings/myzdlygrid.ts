import { quantity, Table } from '../engine'
import { progress } from '../parts/rankings'
import { ofPeriod, salesReport, salesSearch } from '../parts/sales'

/** Purchases of the user's terminals against their agreed targets. */
export default salesReport({
  title: '终端履约报表',
  criteria: salesSearch('myzdlySearch', '季度年度'),
  query: [
    'getoaxsunitperfrominfo',
    {
      ...ofPeriod,
      in_dep_station_id: 'integer',
      in_unit_name: ['text', 'unit_name'],
      in_cp_name: ['text', 'cp_name'],
    },
  ],
  view: Table,
  fixedColumns: true,
  columns: {
    unit_name: { label: '终端', width: 8.4 },
    trade_name: '商业',
    tj_cp_name: '产品',
    qy_lx: { label: '签约类型', width: 5.6 },
    mb: quantity('目标', { width: 5 }),
    num: quantity('完成', { width: 5 }),
    jd: progress,
  },
})
