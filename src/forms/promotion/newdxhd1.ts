import { choice, firstForm } from '../engine'
import { goal, promotionPlace, promotionTerms } from './parts/activity'
import { firstActivity, firstFields } from './parts/firstactivity'

/** 促销活动申请表 of the first generation. */
export default firstForm({
  ...firstActivity,
  title: '促销活动申请表',
  flow: 'QEL_TESBO_XS_CXHD',
  fields: {
    ...promotionPlace(true),
    unit_fl: choice('门店状态', { rows: ['价值', '潜力'], control: 'flpicker' }),
    ...goal(true),
    ...promotionTerms,
    ...firstFields,
  },
})
