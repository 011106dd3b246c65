import { firstFiling, firstForm } from '../engine'
import { stockingChecks, stockingFields } from './parts/activities'
import { hasPhoto } from './parts/checks'
import { firstAgreement } from './parts/first'

/** 铺货活动申请表 of the first generation: a terminal stocks its stores, for a fee per store. */
export default firstForm({
  ...firstAgreement('铺货活动申请表', stockingFields({ first: true })),
  controller: 'phhdqy',
  members: { load: 'getdetail', add: 'AddMainInfo', update: 'UpdateMainInfo' },
  flow: 'QEL_TESBO_XS_PHHDSQ',
  log: 'bdlx_xs_qy_fxhd_logBuztype',
  checks: [...firstFiling, ...stockingChecks],
  before: { next: hasPhoto },
  pages: { Apply: {}, Examine: { approves: true } },
})
