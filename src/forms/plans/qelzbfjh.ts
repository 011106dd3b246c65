import { requireFiles, requestForm } from '../engine'
import { visits, week, weekPages } from './parts/week'

/** 周拜访计划: the visits of a week's five days. It needs an attachment to be submitted. */
export default requestForm({
  title: '周拜访计划',
  table: 'oa_xs_zbfjh',
  key: 'zbfjhid',
  fields: { ...week('拜访周期', '请选择'), ...visits },
  checks: [['periodid', '请选择拜访周期！']],
  before: { next: requireFiles('请上传附件后转下一步！') },
  lock: { untilSaved: true },
  pages: weekPages,
})
