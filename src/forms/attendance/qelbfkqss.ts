import { applicantButtons, textarea, date, headerChecks, requestForm } from '../engine'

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
    lx_memo: textarea('异常原因'),
  },
  checks,
  pages: {
    Apply: { buttons: applicantButtons, lock: { untilSaved: true } },
    Examine: {
      lock: ['ended', 'cameBack'],
      checks: [...headerChecks, ...checks],
    },
  },
})
