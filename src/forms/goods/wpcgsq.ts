import { legacyForm, requireRows } from '../engine'
import { legacyRequisition } from './parts/legacyRequisition'
import { noPurchaseLines, purchase, purchaseLines } from './parts/purchase'

/** 低值易耗品请购单 (legacy): a purchase request for consumables. Its approver may change it. */
export default legacyForm({
  ...legacyRequisition('wpcgsq', 'oa_wp_cg_sq_id', purchaseLines),
  title: '低值易耗品请购单',
  flow: 'QEL_TESBO_XZ_WPQG',
  log: 'bdlx_yx_wpcgsq_logBuztype',
  fields: purchase,
  unsavedMessage: noPurchaseLines,
  before: { next: requireRows('chanplist', noPurchaseLines) },
  pages: { Apply: {}, Examine: { approves: true } },
})
