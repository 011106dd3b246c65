import { newcommonOpeners } from '../../core/pickeropeners'
import { area, date, keptKey, number, picked, shown, text } from '../../fields'
import { filed, recordRows, requestForm, rowList } from '../engine'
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
    bank_name: picked(
      '开户银行',
      {
        opener: newcommonOpeners.openkhyhsel,
        asks: (_, { owner }) => ['khyhselect', owner.employeeStationID],
        takes: ([{ bank_name, bank_kh_no, bank_kh_name }]) => ({ bank_name, bank_kh_no, bank_kh_name }),
      },
      { control: 'khyhselect' },
    ),
    bank_kh_no: shown('开户银行帐号'),
    bank_kh_name: shown('开户名'),
    pay_je: number('支付金额(元)'),
    pay_rq: date('支付日期', { control: 'paydatepicker' }),
    pay_memo: area('备注'),
    pay_status: text('支付状态'),
  },
  choosesOnce: true,
  controls: ['addfeepay', 'addpayconcel', 'addpaysave'],
  store: recordRows({ parent: 'oa_fee_trip_id' }),
})

/** 差旅费报销: the cost of business trips is claimed from one subject of a department's budget. */
export default requestForm({
  title: '差旅费报销',
  table: 'oa_fee_trip',
  fields: {
    ...budget,
    cw_budget_dtl_name: picked(
      '科目',
      {
        opener: newcommonOpeners.openfeeKMMX,
        needs: ({ cw_budget_id }) => !cw_budget_id && '请选择使用部门!',
        asks: ({ cw_budget_id }, { office }) => ['kmmxselect', cw_budget_id, office.settings.isfeetrip],
        takes: ([{ cw_budget_dtl_id, km_name, can_apply_je }]) => ({
          cw_budget_dtl_id,
          cw_budget_dtl_name: km_name,
          can_apply_je,
        }),
      },
      { control: 'kmmxselect' },
    ),
    cw_budget_dtl_id: keptKey(),
    can_apply_je: shown('可申请(元)', { saved: false, initial: 0 }),
    trip_no: text('报销单编号'),
    trip_memo: area('备注'),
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
    ...filed,
    ['cw_period_id', '请选择财务周期!'],
    ['cw_budget_id', '请选择预算使用部门!'],
    ['cw_budget_dtl_id', '请选择科目!'],
    ['trip_no', '报销单编号!'],
  ],
  opened: (form) => form.isNew.value || readBalance(form),
  lists: { falist, paylist },
  section: deduction('oa_fee_trip', 'updatekkbtn', '扣款说明', 'buzpkid'),
  lock: ['ended', 'cameBack'],
  pages: { Apply: {}, Examine: {} },
})
