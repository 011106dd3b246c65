import { choice, legacyForm } from '../engine'
import { goal, promotionPlace, promotionTerms } from './parts/activity'
import { legacyActivity, legacyFields } from './parts/legacyActivity'

/** 促销活动申请表 (promotion request) on the legacy server. */
export default legacyForm({
  ...legacyActivity,
  title: '促销活动申请表',
  flow: 'QEL_TESBO_XS_CXHD',
  fields: {
    ...promotionPlace(true),
    unit_fl: choice('门店状态', { items: ['价值', '潜力'], control: 'flpicker' }),
    ...goal(true),
    ...promotionTerms,
    ...legacyFields,
  },
})
