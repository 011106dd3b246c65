import { applicantButtons, textarea, headerChecks, requestForm, text } from '../engine'
import { applicantsPost } from '../parts/applicant'

/** 动销方案: the plan for a sell-through activity. */
export default requestForm({
  title: '动销方案',
  table: 'oa_dxfa',
  fields: {
    active_goal: textarea('活动目标', { required: '请填写活动目标!' }),
    active_date: text('活动日期', { required: '请填写活动日期!', placeholder: '如：5月1日至5月7日' }),
    active_fa: textarea('店员激励方案', { required: '请填写店员激励方案!' }),
    active_hs: textarea('活动话术'),
    memo: textarea('备注'),
  },
  extraColumns: applicantsPost,
  checks: headerChecks,
  pages: {
    Apply: { buttons: applicantButtons, lock: { untilSaved: true } },
    Examine: { lock: 'always' },
  },
})
