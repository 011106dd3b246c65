/*
 * Defines the trip expense claim as a declarative form: the budget fields and a subject picker on
 * top, the legs and the payments as two row lists below. The picked department decides which
 * subjects can be chosen, and the picked subject brings along its remaining balance. That balance
 * is for display and is not among the saved columns, so a stored claim has to read it again on
 * loading.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { textarea, date, number, picker, rowPicker, display, text } from '../../fields'
import { headerChecks, recordRows, requestForm, rowList } from '../engine'
import { readBalance } from './parts/balance'
import { budget } from '../parts/budget'
import { deduction } from './parts/deduction'
import { falist } from './parts/legs'

/** How much is paid to whom, and when. */
const paylist = rowList({
  title: '支付明细',
  table: 'oa_fee_trip_pay_dtl',
  key: 'oa_fee_trip_pay_id',
  fields: {
    pay_flag: text('支付方式'),
    bank_name: picker(
      '开户银行',
      {
        opener: newcommonOpeners.openkhyhsel,
        // The station comes from the owner of the row; the row's own values play no part in which
        // accounts are offered.
        args: (_, { owner }) => ['khyhselect', owner.employeeStationID],
        // One choice fills bank, account number and account name together. The last two are
        // display fields, so they follow the chosen account.
        toValues: ([{ bank_name, bank_kh_no, bank_kh_name }]) => ({ bank_name, bank_kh_no, bank_kh_name }),
      },
      { control: 'khyhselect' },
    ),
    bank_kh_no: display('开户银行帐号'),
    bank_kh_name: display('开户名'),
    pay_je: number('支付金额(元)'),
    pay_rq: date('支付日期', { control: 'paydatepicker' }),
    pay_memo: textarea('备注'),
    pay_status: text('支付状态'),
  },
  lockChoicesOnEdit: true,
  controls: ['addfeepay', 'addpayconcel', 'addpaysave'],
  store: recordRows({ parent: 'oa_fee_trip_id' }),
})

/** 差旅费报销: the cost of business trips is claimed from one subject of a department's budget. */
export default requestForm({
  title: '差旅费报销',
  table: 'oa_fee_trip',
  fields: {
    ...budget,
    ...rowPicker(
      '科目',
      {
        cw_budget_dtl_name: 'km_name',
        cw_budget_dtl_id: 'cw_budget_dtl_id',
        can_apply_je: 'can_apply_je',
      },
      {
        opener: newcommonOpeners.openfeeKMMX,
        // A string stops the picker and is the message shown; `false` lets it open. An id of 0,
        // null or an empty one counts as no department.
        precondition: ({ cw_budget_id }) => !cw_budget_id && '请选择使用部门!',
        args: ({ cw_budget_id }, { api }) => ['kmmxselect', cw_budget_id, api.settings.isfeetrip],
      },
      { control: 'kmmxselect' },
    ),
    can_apply_je: display('可申请(元)', { saved: false }),
    trip_no: text('报销单编号'),
    trip_memo: textarea('备注'),
  },
  columns: [
    'cw_budget_id',
    'cw_budget_name',
    'cw_budget_dtl_id',
    'cw_budget_dtl_name',
    'cw_period_id',
    'cw_period_name',
    'trip_no',
    'trip_memo',
  ],
  checks: [
    ...headerChecks,
    ['cw_period_id', '请选择财务周期!'],
    ['cw_budget_id', '请选择预算使用部门!'],
    ['cw_budget_dtl_id', '请选择科目!'],
    ['trip_no', '报销单编号!'],
  ],
  // A new claim has no stored subject to read a balance for, so `||` skips the request there.
  onLoad: (form) => form.isNew.value || readBalance(form),
  lists: { falist, paylist },
  section: deduction('oa_fee_trip', 'updatekkbtn', '扣款说明', 'buzpkid'),
  lock: 'ended',
  pages: { Apply: {}, Examine: {} },
})
