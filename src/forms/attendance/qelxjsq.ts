import { watch } from 'vue'
import { rowsOf } from '../../core/answers'
import { GetSJLX, lookup } from '../../core/lookups'
import { answerOf } from '../../core/office'
import { requestForm } from '../engine/definition'
import { area, choice, date, kept, own, shown } from '../engine/fields'
import type { RequestForm } from '../engine/form'
import type { Header } from '../../workflow/model'
import { countLeave, leaveTimeChecks } from './parts/leave'
import LeaveNotes from './parts/LeaveNotes.vue'

const fields = {
  rest_lx: choice('休假类型', {
    control: 'xjlxpicker',
    rows: (office) => lookup(office, 'GetXJLX'),
    keepsText: true,
  }),
  /** The year whose annual leave is shown, what remains of it, and the line that says so. */
  rest_year: own<string | number>(LeaveNotes, '', { saved: false }),
  rest_nj: kept<string | number>('', { saved: false }),
  yeartext: kept('', { saved: false }),
  rest_start_date: date('开始日期', { control: 'startdatepicker' }),
  starttype: choice('开始时段', { control: 'starttypepicker', rows: GetSJLX }),
  rest_end_date: date('结束日期', { control: 'enddateqpicker' }),
  endtype: choice('结束时段', { control: 'endtypepicker', rows: GetSJLX }),
  rest_day_num: shown('休假天数'),
  rest_time_num: kept<string | number>(''),
  rest_memo: area('休假原因'),
}
type LeaveForm = RequestForm<typeof fields, Header>

const isAnnual = ({ record }: LeaveForm) => record.rest_lx === '年假'

/** Reads what remains of the applicant's annual leave in the chosen year. */
async function getnj({ office, record }: LeaveForm) {
  const { rest_year: year, employeeID } = record
  const outcome = await office.newauth('listquery_url', {
    TableName: 'pub_employee_year_rest_dtl',
    SQLQueryFields: [
      { FieldName: 'year_num', OP: '=', Value: year, FieldType: 'int' },
      { FieldName: 'employee_id', OP: '=', Value: employeeID, FieldType: 'int' },
    ],
  })
  if (year !== record.rest_year || employeeID !== record.employeeID) return
  const answer = await answerOf(outcome, { first: 'errorMsgTxt' })
  if (!answer) return
  const [balance] = rowsOf<Record<string, number | null>>(answer)
  const total = balance?.year_rest_num ?? 0
  const taken = balance?.use_num ?? 0
  record.rest_nj = total - taken
  record.yeartext = `${year}年共有年假${total}天，已休${taken}天，剩余可休${record.rest_nj}天！`
}

/** 休假申请: an employee asks for leave, from one half day to another. */
export default requestForm({
  title: '休假申请',
  table: 'oa_hr_rest',
  fields,
  record: [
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
    (form) =>
      isAnnual(form) &&
      Number(form.record.rest_nj) < Number(form.record.rest_day_num) &&
      '申请天数不能大于年假剩余天数！',
    ...leaveTimeChecks,
    ['rest_memo', '休假原因不能为空!'],
  ],
  changed(form, field) {
    if (field === 'rest_lx') form.record.rest_year = new Date().getFullYear()
    if (field !== 'rest_lx' && field !== 'rest_year' && field !== 'rest_memo') {
      return countLeave(form.record, 'starttype', 'endtype')
    }
    if (field !== 'rest_memo' && isAnnual(form) && form.record.employeeID) void getnj(form)
  },
  setup(form) {
    // The balance is the applicant's, who is known only when the header or the user has arrived.
    watch(
      () => form.phase.value === 'ready' && form.record.employeeID,
      (employee) => {
        if (!employee || !isAnnual(form)) return
        form.record.rest_year ||= new Date().getFullYear()
        void getnj(form)
      },
    )
  },
  pages: { Apply: {}, Examine: {} },
})
