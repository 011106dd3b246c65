/*
 * Combines the common agreement parts into fields and required checks for activity forms. Both are
 * keyed by column name, so a column renamed or dropped in the fields needs the same change in the
 * checks.
 */
import { textarea, date, group, isUnset, display, text } from '../../engine'
import { requiredChecks } from './checks'
import { signedTerm, unitB } from './fields'

/** Shared by the agreements on stocking (铺货) and distribution (分销) activities. */

export const phone = text('乙方联系电话', { keyboard: 'tel', group: '乙方' })

/**
 * These control names differ from those in `term`, so both pairs of pickers can stand on one form.
 */
export const promotionTerm = group('促销活动', {
  cx_start_date: date('开始日期', { control: 'cxstartdatepicker' }),
  cx_end_date: date('结束日期', { control: 'cxenddatepicker' }),
})

export const signerChecks = requiredChecks('client_name', 'client_qy_man')

export const termChecks = [
  ['start_date', '请填写协议开始日期!'],
  ['end_date', '请填写协议结束日期!'],
  ...requiredChecks('qy_rq'),
] as const

/** A stocking activity stores its phone number, date and fee in columns named for other things. */
export const stockingFields = ({ legacy = false } = {}) => ({
  ...group('乙方', { ...unitB({ legacy }), client_qy_man: text('乙方授权代表'), client_address: phone }),
  ...group('铺货活动', {
    client_jy_area: date('铺货完成日期', { control: 'finishrqpicker' }),
    pay_rq: text('付款时间约定'),
  }),
  ...signedTerm,
  ...group('约定', {
    xs_zkl: text('费用标准(元/家)', { keyboard: 'decimal' }),
    pay_fs: display('付款方式', { initial: '向乙方以统一支付铺货合作费用', saved: legacy }),
    other_memo: textarea('其它约定'),
  }),
})

/**
 * The shared messages would ask for an address and a sales area, but here those columns hold a
 * phone number and a completion date, so they get their own texts.
 */
export const stockingChecks = [
  ...signerChecks,
  ['client_address', '请填写乙方联系电话!'],
  ['client_jy_area', '请填写铺货完成日期!'],
  ['pay_rq', '请填写付款时间约定!'],
  ...termChecks,
  ['xs_zkl', '请填写费用标准(元/家)!', isUnset],
  ...requiredChecks('other_memo'),
] as const
