/*
 * Lists sales reports through the `dxsb` controller, narrowed by a month and a terminal name. The
 * month choices come from a second call to that controller.
 */
import { rowsOf } from '../../core/api/answers'
import { pickerPage, joinTexts } from '../engine/definition'
import { controllerList } from '../engine/sources'
import { withLegacyUser } from '../engine/user'

async function months() {
  const outcome = await controllerList('dxsb', 'GetCurMonthRelationInfo')
  // If the months can't be loaded, the list stays empty, without even 所有.
  if (outcome.is !== 'accepted') return []
  const rows = rowsOf<{ month_text: unknown; month_date: string }>(outcome.answer)
  const items = rows.map(({ month_text, month_date }) => ({ text: String(month_text), value: month_date }))
  // 所有 carries an empty value, which is then sent as the month.
  return [{ text: '所有', value: '' }, ...items]
}

/** The monthly sales reports (动销上报) of the user's post. */
export default pickerPage({
  title: '选择动销上报单据',
  rows: {
    select: withLegacyUser(({ state: { stationID, in_sell_month, in_terminal_name } }) =>
      controllerList('dxsb', 'GetOADXSBInfo', {
        in_dep_station_id: stationID,
        in_sell_month,
        in_terminal_name,
      }),
    ),
  },
  searchSelects: { in_sell_month: { label: '销售月份', control: 'monthpicker', items: months } },
  search: { in_terminal_name: '终端名称' },
  text: ({ terminal_name }) => joinTexts(terminal_name),
  // An amount of 120 reads 120元; a missing one gets no unit.
  note: ({ month_text, sum_je }) => joinTexts(month_text, sum_je && `${String(sum_je)}元`),
  required: '请选择单据！',
  callback: 'mMyDXSBCallBack',
})
