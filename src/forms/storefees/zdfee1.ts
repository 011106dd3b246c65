import { legacyForm } from '../engine'
import { activityDates, datesRequired } from './parts/fields'
import { cashOut, feeLines, payee, payeeChecks } from './parts/legacy'
import { sponsorship } from './parts/lines'

/** 动销活动费用兑现申请表: cashes out the fees of a sales activity in a store. */
export default legacyForm({
  ...cashOut('zdfee1'),
  title: '动销活动费用兑现申请表',
  fileKind: '月度加提及陈列',
  flow: 'QEL_TESBO_FEE_YDJT',
  log: 'bdlx_yx_zdfee1_logBuztype',
  fields: { ...payee, ...activityDates },
  checks: [...payeeChecks, ...datesRequired],
  lists: { falist: feeLines('zdfee1', sponsorship) },
  pages: { Apply: {}, Examine: { approves: true } },
})
