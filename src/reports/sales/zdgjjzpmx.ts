/*
 * Queries one table by the ID of the user's post, shows the text of a refusal and passes the
 * outcome on unchanged. The report then turns the answer into rows and adds a flag that is
 * computed here, not loaded.
 */
import { listOf, type Row } from '../../core/api/answers'
import { day, today } from '../../core/utils/dates'
import { acceptedOrAlert } from '../../core/api/apiClient'
import { date, flag, fromTable, withUser, quantity, report, type Source } from '../engine'

const orders = fromTable('oa_xs_clientpurchase', ({ employeeStationID }) => [
  ['employee_stationid', '=', employeeStationID, 'integer'],
])

const showingErrors: Source = async (context) => {
  const outcome = await orders(context)
  // Not awaited, so the outcome is returned without waiting for a possible alert.
  void acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' })
  return outcome
}

/** The customers' orders of the user's post. Those made today are marked as reported. */
export default report(
  {
    title: '我的客户订单表',
    rows: { qelreport: withUser(showingErrors) },
    // `Number` turns the comparison into 1 for a row made today and 0 for one made yesterday. If
    // `listOf` returns undefined, so does this, rather than an empty list.
    parse: (answer) =>
      listOf<Row>(answer)?.map((row) => ({ ...row, reported: Number(day(row.make_date) === today()) })),
    fixedColumns: true,
    columns: {
      terminal_name: '终端',
      trade_name: '商业单位',
      md_num: quantity('门店家数'),
      make_date: date('日期'),
      reported: flag('今日', '已上报', '未上报'),
    },
    emptyText: '还没有客户订单',
    rowLink: ({ oa_xs_clientpurchase_id }) => ['../qelzdjgzpmx/view', { pkid: oa_xs_clientpurchase_id }],
  },
  ['views'],
)
