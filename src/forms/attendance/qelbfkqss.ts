import { requestForm, unsaved } from '../engine/definition'
import { area, date } from '../engine/fields'

const checks = [
  ['bf_rq', '拜访日期不能为空，请填写!'],
  ['lx_memo', '异常原因不能为空，请填写!'],
] as const

/** 考勤拜访申诉: an employee appeals the attendance of a day of customer visits. */
export default requestForm({
  title: '考勤拜访申诉',
  table: 'oa_hr_bfss',
  fields: {
    bf_rq: date('拜访日期', { control: 'rqdatepicker' }),
    lx_memo: area('异常原因'),
  },
  checks,
  beforeNext: unsaved('请保存基本信息！'),
  pages: {
    Apply: { buttons: ['next', 'Dis', 'term', 'Del'] },
    Examine: {
      lock: 'ended',
      buttons: ['next', 'over', 'back', 'this', 'Dis', 'term', 'Del'],
      checks: [['flow_archno', '请选择档案室!'], ['flow_title', '请填写请示标题!'], ...checks],
    },
  },
})
