import { area, filed, requestForm, text } from '../engine'
import { applicantsPost } from '../parts/applicant'

/** 动销方案: the plan for a sell-through activity. */
export default requestForm({
  title: '动销方案',
  table: 'oa_dxfa',
  fields: {
    active_goal: area('活动目标', { missing: '请填写活动目标!' }),
    active_date: text('活动日期', { missing: '请填写活动日期!', hint: '如：5月1日至5月7日' }),
    active_fa: area('店员激励方案', { missing: '请填写店员激励方案!' }),
    active_hs: area('活动话术'),
    memo: area('备注'),
  },
  adds: applicantsPost,
  checks: filed,
  pages: {
    Apply: { buttons: ['next', 'Dis', 'term', 'Del'], lock: { untilSaved: true } },
    Examine: { lock: 'always' },
  },
})
