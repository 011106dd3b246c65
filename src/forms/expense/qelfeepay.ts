/*
 * Defines the fee payment request with two lists, the fees and the documents behind them. Both
 * lists save their rows through one shared store, which ties them to the request by
 * `oa_fee_sum_pay_id`. The request itself has a single display field, which is loaded but not
 * saved.
 */
import { deleteAtOnce } from '../../workflow/steps'
import { number, recordRows, requestForm, rowList, display, text } from '../engine'

/**
 * Starting at 0 means that an amount left untouched is sent as 0 and not as an empty value.
 */
const amount = (label: string) => number(label, { initial: 0 })
const store = recordRows({ parent: 'oa_fee_sum_pay_id' })

/** 费用支付: fees to be paid are listed together with the documents behind them. */
export default requestForm({
  title: '费用支付',
  table: 'oa_fee_sum_pay',
  // The server fills the record itself.
  fields: { yj_memo: display('说明', { saved: false, loaded: true }) },
  checks: [['flow_title', '请填写请求标题！']],
  onDelete: deleteAtOnce,
  lists: {
    chanplist: rowList({
      title: '费用明细',
      table: 'oa_fee_sum_pay_dtl',
      fields: { fee_dep: text('费用部门'), fee_item_name: text('费用项目'), fee_je: amount('金额(元)') },
      store,
    }),
    chanpdjlist: rowList({
      title: '单据明细',
      table: 'oa_fee_sum_pay_dj',
      fields: { dj_lx: text('单据类型'), use_memo: text('用途'), ht_je: amount('合同金额(元)') },
      controls: ['addchanpdj', 'djconcel', 'djsave'],
      store,
    }),
  },
  pages: {
    Apply: {},
    Examine: { lock: 'ended' },
  },
})
