/*
 * Queries leave requests by the post that withUser adds to the state. The type filter is added
 * only when a type was typed; otherwise all approved requests of that post match.
 */
import { day } from '../../core/utils/dates'
import { tableQuery } from '../../core/api/queries'
import { joinTexts, pickerPage } from '../engine/definition'
import { withUser } from '../engine/user'

/** The approved leave requests of the user's post, the newest first. */
export default pickerPage({
  title: '选择休假单',
  rows: {
    qelselect: withUser(({ api, state: { employeeStationID, rest_lx } }) =>
      api.newauth('listquery_url', {
        ...tableQuery('oa_hr_rest', [
          ['approvestatus', '=', '6', 'integer'],
          ['employee_stationid', '=', employeeStationID, 'integer'],
          ...(rest_lx ? [['rest_lx', 'Contains', rest_lx, 'varchar'] as const] : []),
        ]),
        OrderFields: [{ OrderColName: 'make_date', ASC: false, FieldType: 'datetime' }],
      }),
    ),
  },
  search: { rest_lx: '休假类型' },
  // A count of 3 becomes "3天"; an empty or zero count is dropped by joinTexts.
  text: ({ rest_lx, rest_day_num }) => joinTexts(rest_lx, rest_day_num && `${String(rest_day_num)}天`),
  // The fallback keeps a missing memo from appearing as "null" or "undefined".
  note: ({ rest_start_date, rest_end_date, rest_memo }) =>
    `${day(rest_start_date)} 至 ${day(rest_end_date)}　${String(rest_memo ?? '')}`,
  single: true,
  required: '请选择休假单！',
  callback: 'selhrrestCallBack',
})
