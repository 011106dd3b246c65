/*
 * Builds the legacy stocking request by spreading the shared legacy agreement first, then adding
 * its own controller, server member names, flow and checks.
 */
import { legacyHeaderChecksInNewWords, legacyForm, takeUsersPosts } from '../engine'
import { stockingChecks, stockingFields } from './parts/activities'
import { requirePhoto } from './parts/checks'
import { GetISZJ, legacyAgreement } from './parts/legacy'

/** 铺货活动申请表 (legacy): a terminal stocks its stores, for a fee per store. */
export default legacyForm({
  ...legacyAgreement('铺货活动申请表', stockingFields({ legacy: true })),
  controller: 'phhdqy',
  members: { load: 'getdetail', add: 'AddMainInfo', update: 'UpdateMainInfo' },
  flow: 'QEL_TESBO_XS_PHHDSQ',
  log: 'bdlx_xs_qy_fxhd_logBuztype',
  checks: [...legacyHeaderChecksInNewWords, ...stockingChecks],
  async onLoad(form) {
    // A new form skips this call. Its result is not awaited, so the posts below are requested
    // straight after it.
    if (!form.isNew.value) GetISZJ(form)
    await takeUsersPosts(form)
  },
  before: { next: requirePhoto },
  pages: { Apply: {}, Examine: { approves: true } },
})
