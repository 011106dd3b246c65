/*
 * Defines a request with a department's headcount in its header and the wanted positions as rows
 * of a second table, which recordRows ties to the header by oa_hr_ygsq_id.
 */
import { textarea, choice, date, recordRows, requestForm, rowList, text } from '../engine'
import { headcount, recruit_num, vacancy } from './parts/vacancies'

const chanplist = rowList({
  title: '用工明细',
  table: 'oa_hr_ygsq_dtl',
  fields: {
    ...vacancy,
    yg_reason: choice('用工原因', { control: 'yypicker', items: ['缺编', '储编', '扩编'] }),
    dg_date: date('期望到岗日期', { control: 'startdatepicker' }),
    recruit_num,
    power: choice('能力要求', { control: 'nlpicker', items: ['新手', '熟手', '能手'] }),
    work_place: text('工作地点'),
    need_level: text('学历要求'),
    power_chrome: textarea('能力说明'),
    job_rsp: textarea('岗位职责'),
    memo: textarea('备注'),
  },
  store: recordRows({ parent: 'oa_hr_ygsq_id' }),
  lockChoicesOnEdit: true,
})

/** 用工申请: a department asks for staff, one row for each position. */
export default requestForm({
  title: '用工申请',
  table: 'oa_hr_ygsq',
  fields: { ...headcount, in_office_name: text('用工部门') },
  checks: [['flow_title', '请填写请示标题!']],
  // Fills in the applicant's department for a new request, and just when the field is still empty.
  // A saved request keeps what it has, even a blank.
  onLoad({ record, isNew }) {
    if (isNew.value) record.in_office_name ||= record.employeeDeptName
  },
  lists: { chanplist },
  photos: { saveType: 1 },
  distributes: 'only',
  pages: { Apply: {}, Examine: {} },
})
