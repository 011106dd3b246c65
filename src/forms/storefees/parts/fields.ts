/*
 * Defines header fields in small pieces for forms to spread, with the matching pairs of column and
 * message beside them. Fields and checks are separate exports, so adding a field does not make it
 * required; the form must list its check too.
 */
import { choice, date, person, terminal, text, type Field } from '../../engine'

/** The fields shared by the store fee requests, and their required checks. */

type Visibility = Pick<Field, 'visible'>

/**
 * The legacy payee passes true here; the other callers shown use the default.
 */
export const shop = (legacy = false) =>
  terminal('终端名称', { unit_name: 'unit_name', unit_id: 'unit_id' }, { legacy, control: 'zdmc', noKey: 0 })

export const shopRequired = ['unit_name', '请填写终端名称!'] as const

export const activityDates = {
  start_date: date('活动开始日期', { control: 'startrqpicker' }),
  end_date: date('活动结束日期', { control: 'endrqpicker' }),
}

export const datesRequired = [
  ['start_date', '请填写活动开始日期!'],
  ['end_date', '请填写活动结束日期!'],
] as const

/** The distributor who settles gift medicine as a discount. */
export const dealer = (options?: Visibility) =>
  terminal(
    '赠药折让经销商',
    { discountunit_name: 'unit_name', discountunit_id: 'unit_id' },
    { control: 'zdmc2', ...options },
  )

export const dealerRequired = ['discountunit_name', '请填写赠药折让经销商名称!'] as const

export const feeOwner = person(
  '费用所属人',
  { fee_belong: 'employee_name', fee_belong_id: 'employee_id' },
  { control: 'ryxm' },
)

export const chainType = (items: readonly string[]) => choice('连锁类型', { items, control: 'lxpicker' })

/**
 * The owner is checked by id, not by name, so a name without its id does not pass.
 */
export const ownerAndTypeRequired = [
  ['fee_belong_id', '请填写费用所属人!'],
  ['unit_lx', '连锁类型!'],
] as const

export const nationalChain = choice('是否属于全国性连锁', { items: ['是', '否'], control: 'lspicker' })

/**
 * The same options go to all three fields, so a visibility rule shows or hides them together.
 */
export const bankAccount = (options?: Visibility) => ({
  bank_name: text('开户银行名称', options),
  bank_kh_name: text('开户名', options),
  bank_code: text('银行帐号', { keyboard: 'numeric', ...options }),
})

export const bankRequired = [
  ['bank_name', '请填写开户银行名称!'],
  ['bank_kh_name', '请填写开户名!'],
  ['bank_code', '请填写银行帐号!'],
] as const

export const invoiceRequired = ['bill_memo', '请填写开票内容!'] as const
