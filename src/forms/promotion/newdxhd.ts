import { legacyForm } from '../engine'
import { goal, sellingPlace, sellingTerms } from './parts/activity'
import { legacyActivity, legacyFields } from './parts/legacyActivity'

/** 动销活动申请 (sell-through activity request) on the legacy server. */
export default legacyForm({
  ...legacyActivity,
  title: '动销活动申请(新版)',
  flow: 'QEL_TESBO_XS_DXHD',
  fields: { ...sellingPlace(true), ...goal(true), ...sellingTerms, ...legacyFields },
})
