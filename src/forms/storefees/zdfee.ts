import { date, firstForm, kept } from '../engine'
import { cashOut, feeLines, payee, payeeChecks } from './parts/first'
import { figure } from './parts/lines'

const awards = (missing: string) => ({
  falist: feeLines('zdfee', { fee_je1: figure('引爆奖(元)', missing) }),
})

/** 引爆奖兑现申请: cashes out the incentive awards that a store has earned by its sales. */
export default firstForm({
  ...cashOut('zdfee'),
  title: '引爆奖兑现申请',
  flow: 'QEL_TESBO_FEE_ZDYBJ',
  log: 'bdlx_yx_zdfee_logBuztype',
  fields: {
    ...payee,
    start_date: date('活动周期', { control: 'startrqpicker', missing: '请填写活动周期!' }),
    end_date: kept(''),
  },
  checks: payeeChecks,
  lists: awards('引爆奖不能为空，请录入!'),
  pages: { Apply: {}, Examine: { approves: true, lists: awards('引爆奖励数量(元)不能为空，请录入!') } },
})
