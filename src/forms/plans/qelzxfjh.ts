import { headerChecks, requestForm } from '../engine'
import { covisits, week, weekPages } from './parts/week'

/** 周协访计划: with whom the applicant will go visiting on each of a week's five days. */
export default requestForm({
  title: '周协访计划',
  table: 'oa_xs_zxfjh',
  key: 'khxfjhid',
  fields: { ...week('协访周期'), ...covisits },
  checks: headerChecks,
  photos: { saveType: 1 },
  pages: weekPages,
})
