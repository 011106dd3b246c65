/*
 * Defines the request to make an employee on probation permanent. When an employee is picked or
 * the join date is edited, `onChange` passes the change to `onJoinDateChange` and then rebuilds
 * the probation period.
 */
import { textOf } from '../../core/utils/values'
import { textarea, date, headerChecks, group, requestForm, display, text } from '../engine'
import { employeeColumns, employeeFields, joinDateFields, onJoinDateChange } from './parts/employee'

/**
 * The message is a parameter because the Examine page words it differently from the Apply page.
 */
const requestedDate = (required: string) => date('申请转正日期', { control: 'lzsjpicker', required })

/** The period is saved with its dates as the server returned them, which may include a time of day. */
const withoutTimes = (period: unknown) => textOf(period).replace(/[T ]\d\d:\d\d[\d:.]*/g, '')

/** 转正申请: an employee on probation is to become a regular one. */
export default requestForm({
  title: '转正申请',
  table: 'oa_hr_zz',
  sets: ['views'],
  fields: {
    ...employeeFields('zz', '人员姓名', { copies: ['join_date'] }),
    ...joinDateFields,
    test_date: display('试用期', { format: withoutTimes }),
    fact_jg: textarea('实战成果'),
    apply_zz_date: requestedDate('请选择申请转正日期!'),
    ...group('补充说明', {
      sx_gc: textarea('实习过程'),
      xd_memo: textarea('心得体会'),
      superior_manage: textarea('上级评价'),
      sp_date: text('批准日期'),
    }),
  },
  columns: [
    ...employeeColumns('zz'),
    'join_date',
    'test_date',
    'apply_zz_date',
    'fact_jg',
    'sx_gc',
    'xd_memo',
    'sp_date',
    'superior_manage',
  ],
  checks: [...headerChecks, ['zz_employee_name', '请选择人员姓名!'], ['fact_jg', '请填写实战成果!']],
  onChange(form, field) {
    onJoinDateChange(form, field, '的转正申请')
    // Other changes stop here, so that they leave a stored period alone.
    if (field !== 'zz_employee_name' && field !== 'join_date') return
    const { record } = form
    // A join date of 2020-03-02 and an application on 2020-09-01 give `由2020-03-02至2020-09-01`. An
    // empty join date is passed through by `&&` and so clears the previous period.
    record.test_date = record.join_date && `由${record.join_date}至${record.applyTime}`
  },
  countersign: 'next',
  pages: {
    Apply: { buttons: ['next', 'over', 'Dis', 'term', 'Del'] },
    Examine: {
      fields: { apply_zz_date: requestedDate('请选择转正申请日期!') },
      lock: { files: 'submitted' },
    },
  },
})
