import { listOf, rowsOf, withNulls, type Answer } from '../../core/api/answers'
import { formatDate } from '../../core/utils/dates'
import { textOf } from '../../core/utils/values'
import { callProcedure } from '../../core/api/queries'
import { month, number } from '../../fields'
import { amount, fromFunction, quantity, report, loadUser } from '../engine'

/** The server identifies a month by its 15th. */
const middleOf = (date: string | Date) => formatDate(date, 'yyyy-MM-15')

/** The rows arrive as JSON text in one cell, which is NULL if there are none. */
function parse(answer: Answer) {
  const res = rowsOf(answer).map(withNulls)[0]?.res
  if (res === null) return []
  try {
    return listOf(JSON.parse(textOf(res)))
  } catch {
    return undefined
  }
}

/** Monthly sales of the user's post by product, with editable self-reported figures. */
export default report({
  title: '我的销量',
  loadInitial: loadUser,
  fields: {
    selzq: month('月份', {
      control: 'zqpicker',
      required: '请选择月份！',
      initial: () => middleOf(new Date()),
    }),
  },
  rows: {
    qelreport: fromFunction('funclistquery_url2', 'getsalestjmxbystationid', {
      station_id: ['varchar', 'employeeStationID'],
      rq: ['varchar', ({ selzq }) => middleOf(textOf(selzq))],
    }),
  },
  parse,
  describeCriteria: ({ selzq }) => [textOf(selzq).slice(0, 7)],
  fixedColumns: true,
  columns: {
    cp_jc: '产品',
    xs_num: quantity('销量'),
    xs_je: amount('销售额'),
    ss_xs_num: quantity('填报销量'),
    ss_xs_je: amount('填报金额'),
  },
  emptyText: '这个月没有销量',
  editing: {
    key: 'sale_tj_mx_id',
    fields: { ss_xs_num: number('填报销量', { integer: true }), ss_xs_je: number('填报金额') },
    save: ({ sale_tj_mx_id, ss_xs_je, ss_xs_num }, { api }) =>
      callProcedure(api, 'pro_update_sales_tj_mx', [
        ['mx_id', 'int', sale_tj_mx_id],
        // Declared as int, but sent with its decimals.
        ['xs_je', 'int', ss_xs_je],
        ['xs_num', 'int', ss_xs_num],
      ]),
  },
})
