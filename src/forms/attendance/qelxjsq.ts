import { GetSJLX } from '../../core/api/lookups'
import { ignoreLost } from '../../core/api/networkErrors'
import { rowsWhere } from '../../core/api/queries'
import { subtract } from '../../core/utils/money'
import { during } from '../../platform/dialogs'
import {
  textarea,
  choice,
  date,
  hiddenKey,
  isEmpty,
  lookup,
  custom,
  requestForm,
  display,
  type Form,
  type Values,
} from '../engine'
import type { Header } from '../../workflow/model'
import { leaveDays, leaveHours, leaveTimeChecks } from './parts/leave'
import LeaveNotes from './parts/LeaveNotes.vue'

// Functions, since the app may stay open into the new year.
const yearFromNow = (years: number) => String(new Date().getFullYear() + years)
const thisYear = () => yearFromNow(0)

const time = ['rest_start_date', 'starttype', 'rest_end_date', 'endtype']

const fields = {
  rest_lx: lookup('休假类型', 'GetXJLX', { control: 'xjlxpicker' }),
  /**
   * The annual leave balance: the year to show, the remaining days (`rest_nj`, empty while unknown), the year
   * that they are for (`nj_year`) and the summary line (`yeartext`).
   */
  rest_year: choice('年假年度', {
    control: 'yearpicker',
    initial: thisYear,
    items: async () => [-1, 0, 1].map(yearFromNow).map((year) => ({ text: year, value: year })),
    visible: ({ rest_lx }) => rest_lx === '年假',
    saved: false,
  }),
  rest_nj: hiddenKey('', { saved: false }),
  nj_year: hiddenKey('', { saved: false }),
  yeartext: custom(LeaveNotes, '', { saved: false }),
  rest_start_date: date('开始日期', { control: 'startdatepicker' }),
  starttype: choice('开始时段', { control: 'starttypepicker', items: GetSJLX }),
  rest_end_date: date('结束日期', { control: 'enddateqpicker' }),
  endtype: choice('结束时段', { control: 'endtypepicker', items: GetSJLX }),
  rest_day_num: display('休假天数', { computed: { from: time, value: leaveDays } }),
  rest_time_num: hiddenKey('', { computed: { from: time, value: leaveHours } }),
  rest_memo: textarea('休假原因'),
}
type LeaveForm = Form<Values<typeof fields> & Header, unknown>

const isAnnual = ({ record }: LeaveForm) => record.rest_lx === '年假'

/** Loads the applicant's remaining annual leave (nj, 年假) for the chosen year. */
async function getnj({ api, record }: LeaveForm) {
  const { employeeID, rest_year: year } = record
  if (record.nj_year !== year) Object.assign(record, { nj_year: year, rest_nj: '', yeartext: '' })
  const rows = await rowsWhere(api, 'pub_employee_year_rest_dtl', [
    ['year_num', '=', Number(year), 'int'],
    ['employee_id', '=', employeeID, 'int'],
  ])
  if (year !== record.rest_year) return
  if (!rows) return void (record.yeartext ||= `${year}年的年假余额没有查到`)
  const { year_rest_num, use_num } = rows[0] ?? {}
  const [total, taken] = [year_rest_num ?? 0, use_num ?? 0].map(String)
  record.rest_nj = subtract(total, taken)
  record.yeartext = `${year}年共有年假${total}天，已休${taken}天，剩余可休${record.rest_nj}天！`
}

/** A stored leave may count towards another year than the one shown, so only a change has to be covered. */
const needsBalance = (form: LeaveForm) =>
  isAnnual(form) && ['rest_lx', 'rest_year', 'rest_day_num'].some(form.formState.isChanged)

/** An unknown balance refuses nothing. */
const exceedsBalance = (form: LeaveForm) =>
  needsBalance(form) &&
  !isEmpty(form.record.rest_nj) &&
  Number(form.record.rest_nj) < Number(form.record.rest_day_num) &&
  '申请天数不能大于年假剩余天数！'

/** Before a save, a balance that is late or was lost is requested again. */
async function retryBalance(form: LeaveForm) {
  if (!needsBalance(form) || !isEmpty(form.record.rest_nj)) return
  await during('保存中...', () => ignoreLost(() => getnj(form)))
  return exceedsBalance(form)
}

/** 休假申请: an employee asks for leave, from one half day to another. */
export default requestForm({
  title: '休假申请',
  table: 'oa_hr_rest',
  fields,
  columns: [
    'rest_start_date',
    'starttype',
    'rest_end_date',
    'endtype',
    'rest_day_num',
    'rest_time_num',
    'rest_lx',
    'rest_memo',
  ],
  checks: [
    ['rest_lx', '请选择休假类型!'],
    (_, form) => exceedsBalance(form),
    ...leaveTimeChecks,
    ['rest_memo', '休假原因不能为空!'],
  ],
  onChange(form, field) {
    if (time.includes(field)) {
      form.record.starttype ||= '上午'
      form.record.endtype ||= '下午'
    }
    if (field === 'rest_lx') form.record.rest_year = thisYear()
    if ((field === 'rest_lx' || field === 'rest_year') && isAnnual(form) && form.record.employeeID)
      void getnj(form)
  },
  // The balance needs the applicant, who is known only once the header or the user has loaded.
  onLoad(form) {
    if (isAnnual(form)) void getnj(form)
  },
  // The year isn't stored, but the leave was checked against it.
  onSaved: ({ markSaved }) => markSaved('rest_year'),
  before: { save: retryBalance },
  pages: { Apply: {}, Examine: {} },
})
