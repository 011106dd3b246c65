/*
 * Defines the list of trip legs and checks each leg's cost against the remaining budget. A leg's
 * claim is computed from its stay, trip and additional fees, and its budget subject is copied from
 * the request. The check compares that claim with the balance in record.can_apply_je, which
 * checkapplyfee refreshes in response to the store's requests. The balance is thus shared state
 * between the legs and the request.
 */
import type { Row } from '../../../core/api/answers'
import { sumOf } from '../../../core/utils/money'
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import {
  textarea,
  date,
  hidden,
  isEmpty,
  number,
  procedureRows,
  rowList,
  rowPicker,
  display,
  type RowOwner,
} from '../../engine'
import { checkapplyfee } from './balance'

/** Where a leg starts or ends. */
const place = (side: 'start' | 'end', label: string) =>
  rowPicker(
    label,
    { [`${side}_area_name`]: 'area_name', [`${side}_area_no`]: 'area_no' },
    {
      opener: newcommonOpeners.openareaselKMMX,
      args: (_, { owner }) => [`${side}areaselect`, owner.employeeStationID],
    },
    { control: `${side}areaselect` },
  )

/** The budget available for a leg: the subject's balance plus what this leg has already claimed. */
function payable(leg: Row, { record, lists }: RowOwner): number {
  // Both ids must match. If the subject has changed since the leg was saved, its old claim was
  // charged to another balance and must not be added to this one. Comparing strings lets 5 match
  // '5'.
  const isSame = (other: Row) =>
    ['oa_fee_trip_dtl_id', 'cw_budget_dtl_id'].every((key) => String(other[key]) === String(leg[key]))
  // The balance already excludes the saved claim, so it is added back: with 500 left and 200 saved
  // for this leg, the leg may claim up to 700. Without this, raising it from 200 to 600 would be
  // refused.
  return sumOf(record.can_apply_je, lists.falist?.items.value.find(isSame)?.dtl_wipe_fee)
}

/** The legs of the trips. The claim of each is charged to the request's subject at once. */
export const falist = rowList({
  title: '行程明细',
  table: 'oa_fee_trip_dtl',
  fields: {
    ...place('start', '出发地'),
    ...place('end', '目的地'),
    start_date: date('开始日期', { control: 'startdatepicker' }),
    end_date: date('结束日期', { control: 'enddatepicker' }),
    trip_day_num: number('出差天数'),
    stay_num: number('住宿天数'),
    stay_fee: number('住宿费(元)'),
    trip_fee: number('交通费(元)'),
    addi_fee: number('附加费(元)'),
    dtl_wipe_fee: display('报销金额(元)', {
      computed: { from: ['stay_fee', 'trip_fee', 'addi_fee'], value: sumOf },
    }),
    dtl_zy: textarea('摘要'),
    cw_budget_dtl_id: hidden<unknown>(0),
  },
  lockChoicesOnEdit: true,
  controls: ['adddxfa', 'adddxfaconcel', 'adddxfasave'],
  calculate(leg, { record }) {
    leg.cw_budget_dtl_id = record.cw_budget_dtl_id || 0
  },
  checks: [
    (leg, form) => {
      // Without the balance, or the leg that an unconfirmed attempt may have charged to it, only the server can tell.
      const { record, lists } = form
      // Returning false lets the leg pass here and leaves the decision to the save procedure.
      if (isEmpty(record.can_apply_je) || lists.falist?.state.value === 'failed') return false
      const most = payable(leg, form)
      // A claim equal to the limit passes: with a limit of 700, 700 is accepted and 701 gives the
      // message.
      return (
        most < Number(leg.dtl_wipe_fee) &&
        `申请总数量(元)[${leg.dtl_wipe_fee}]不能大于可申请数量(元)[${most}]`
      )
    },
  ],
  updateChecks: true,
  // checkapplyfee is called once per store, so its reloads share one request counter and an older
  // answer can't replace a newer balance.
  store: (form, list) =>
    procedureRows({
      parent: 'oa_fee_trip_id',
      save: 'pro_oa_fee_trip_dtl_edit',
      columns: {
        cw_budget_dtl_id: 'int',
        oa_fee_trip_dtl_id: 'int',
        oa_fee_trip_id: 'int',
        start_area_no: 'varchar',
        start_area_name: 'varchar',
        end_area_no: 'varchar',
        end_area_name: 'varchar',
        start_date: 'datetime',
        end_date: 'datetime',
        trip_day_num: 'int',
        stay_num: 'int',
        stay_fee: 'decimal',
        trip_fee: 'decimal',
        addi_fee: 'decimal',
        dtl_wipe_fee: 'decimal',
        dtl_zy: 'varchar',
      },
      anonymous: true,
      refused: '余额不足保存失败',
      remove: 'pro_oa_fee_trip_dtl_del',
      onResponse: checkapplyfee(form),
    })(form, list),
})
