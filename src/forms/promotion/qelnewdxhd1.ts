import { applicantButtons, headerChecks, requestForm } from '../engine'
import { applicantsPost } from '../parts/applicant'
import { activityColumns, goal, promotionPlace, promotionTerms, wx_flag } from './parts/activity'

/** 促销活动申请表: a promotion of some products in one store. */
export default requestForm({
  title: '促销活动申请表',
  table: 'oa_xs_dxhd',
  fields: { ...promotionPlace(), ...goal(), ...promotionTerms, wx_flag },
  columns: [...activityColumns, 'wx_flag'],
  extraColumns: applicantsPost,
  checks: headerChecks,
  pages: {
    Apply: { buttons: applicantButtons, lock: { untilSaved: true } },
    Examine: {
      readonly: ['unit_lx', 'active_end'],
      lock: ['ended', 'cameBack'],
    },
  },
})
