/*
 * Defines a request form that keeps everything in one record of oa_fxhd_qy and has no row lists.
 * The checks are built once in two groups, the partner's details and the activity, and each page
 * joins them itself. Apply checks the required fields last, while Examine puts them between the
 * two groups.
 */
import { applicantButtons, textarea, date, headerChecks, group, requestForm, text } from '../engine'
import { applicantsPost } from '../parts/applicant'
import { phone, promotionTerm, signerChecks, termChecks } from './parts/activities'
import { requiredChecks, requirePhoto } from './parts/checks'
import { signedTerm, unitB } from './parts/fields'

/**
 * The shared header and signer checks come first, then the phone number. The const assertion keeps
 * each entry a pair of literal strings instead of widening it to a string array.
 */
const partyChecks = [...headerChecks, ...signerChecks, ['client_lx_phone', '请填写乙方联系电话!']] as const

/**
 * Listed in the order of the form's fields: promotion, training, term, then the agreed figures.
 */
const activityChecks = [
  ['cx_start_date', '请填写促销活动开始日期!'],
  ['cx_end_date', '请填写促销活动结束日期!'],
  ['px_rq', '请填写培训结束日期!'],
  ...termChecks,
  ['cx_jl', '请填写终端促销奖励!'],
  ['cx_num', '请填写目标促销家数!'],
  ['jl_je', '请填写合作费用约定(元/盒)!'],
] as const

/** 分销活动合作协议书: a terminal promotes the firm's goods in its stores, for a fee per box. */
export default requestForm({
  title: '分销活动合作协议书',
  table: 'oa_fxhd_qy',
  fields: {
    ...group('乙方', { ...unitB(), client_qy_man: text('乙方授权代表'), client_lx_phone: phone }),
    ...group('促销活动', { ...promotionTerm, px_rq: date('培训结束日期', { control: 'pxrqpicker' }) }),
    ...signedTerm,
    ...group('约定', {
      cx_jl: text('终端促销奖励'),
      cx_num: text('目标促销家数', { keyboard: 'numeric' }),
      jl_je: text('合作费用约定(元/盒)', { keyboard: 'decimal' }),
      other_memo: textarea('其它约定'),
    }),
  },
  columns: [
    'client_id',
    'client_name',
    'client_lx_phone',
    'px_rq',
    'cx_start_date',
    'cx_end_date',
    'start_date',
    'end_date',
    'cx_num',
    'cx_jl',
    'jl_je',
    'qy_rq',
    'client_qy_man',
    'other_memo',
  ],
  extraColumns: applicantsPost,
  periods: [['start_date', 'end_date']],
  unsavedMessage: '请保存基本信息！',
  before: { next: requirePhoto },
  pages: {
    Apply: {
      checks: [...partyChecks, ...activityChecks, ...requiredChecks('other_memo')],
      buttons: applicantButtons,
    },
    Examine: {
      checks: [...partyChecks, ...requiredChecks('other_memo'), ...activityChecks],
      lock: { rows: 'ended' },
    },
  },
})
