/*
 * Combines the shared payee fields and checks with an activity date and an award line, for an
 * application page and an approving one.
 */
import { date, legacyForm, hidden } from '../engine'
import { cashOut, feeLines, payee, payeeChecks } from './parts/legacy'
import { figure } from './parts/lines'

/**
 * Both pages use the same line; only the message for a missing award differs.
 */
const awards = (required: string) => ({
  falist: feeLines('zdfee', { fee_je1: figure('引爆奖(元)', required) }),
})

/** 引爆奖兑现申请: cashes out the incentive awards that a store has earned by its sales. */
export default legacyForm({
  ...cashOut('zdfee'),
  title: '引爆奖兑现申请',
  flow: 'QEL_TESBO_FEE_ZDYBJ',
  log: 'bdlx_yx_zdfee_logBuztype',
  fields: {
    ...payee,
    start_date: date('活动周期', { control: 'startrqpicker', required: '请填写活动周期!' }),
    end_date: hidden(''),
  },
  checks: payeeChecks,
  lists: awards('引爆奖不能为空，请录入!'),
  pages: { Apply: {}, Examine: { approves: true, lists: awards('引爆奖励数量(元)不能为空，请录入!') } },
})
