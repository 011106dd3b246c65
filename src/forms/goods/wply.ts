/*
 * Describes the legacy goods requisition as settings on top of legacyRequisition; on both pages
 * next first requires rows in chanplist, and each page words its refusal for its own user.
 */
import { legacyForm, requireRows } from '../engine'
import { legacyRequisition } from './parts/legacyRequisition'
import { requisition, requisitionLines } from './parts/requisition'

const noLines = '请填写领用明细！'

/** 物品领用 (legacy): a goods requisition. Its approver may change it. */
export default legacyForm({
  ...legacyRequisition('wplysq', 'oa_wp_ly_id', requisitionLines),
  title: '物品领用',
  flow: 'QEL_TESBO_YX_WPLY',
  log: 'bdlx_yx_wplysq_logBuztype',
  fields: requisition,
  pages: {
    Apply: { unsavedMessage: noLines, before: { next: requireRows('chanplist', noLines) } },
    Examine: { approves: true, before: { next: requireRows('chanplist', '请填写领用物品明细！') } },
  },
})
