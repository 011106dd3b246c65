import { firstForm } from '../engine'
import { goal, sellingPlace, sellingTerms } from './parts/activity'
import { firstActivity, firstFields } from './parts/firstactivity'

/** 动销活动申请 of the first generation. */
export default firstForm({
  ...firstActivity,
  title: '动销活动申请(新版)',
  flow: 'QEL_TESBO_XS_DXHD',
  fields: { ...sellingPlace(true), ...goal(true), ...sellingTerms, ...firstFields },
})
