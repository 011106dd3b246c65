import { hiddenKey } from '../../fields'
import { date, fromFunction, quantity, report, loadUser } from '../engine'
import { salesMonth, soldProduct } from '../../forms/customers/parts/sales'

const sheet = { id: 'khxs1' }

/** Lists the sales sheets of the user's post by month and product, with links to each sheet and to a new one. */
export default report({
  title: '客户动销跟踪表',
  loadInitial: loadUser,
  fields: {
    in_period_name: salesMonth('in_period_id'),
    in_period_id: hiddenKey(0),
    in_cp_jc: soldProduct('in_cp_id'),
    in_cp_id: hiddenKey(0),
  },
  searchControl: 'seach',
  rows: {
    qelkhxs: fromFunction('funclistquery_url2', 'GetOAClientSellInfo', {
      in_dep_station_id: ['integer', 'employeeStationID'],
      in_period_id: 'integer',
      in_cp_id: 'integer',
    }),
  },
  columns: {
    cp_jc: '销售产品',
    period_name: '销售月份',
    sell_num: quantity('销量合计'),
    employee_name: '填报人',
    make_date: date('填报日期'),
  },
  rowLink: ({ oa_client_sell_id }) => [
    'Apply',
    { appO_Id: oa_client_sell_id as number, viewflag: true },
    sheet,
  ],
  addLink: ['Apply', {}, sheet],
})
