import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import {
  applicantButtons,
  textarea,
  headerChecks,
  group,
  hiddenKey,
  person,
  display,
  text,
} from '../../engine'
import { employeeColumns, employeeFields } from './employee'

/** Whose duties are handed over (托管人员), and who takes them (接管人员). */
export const parties = {
  ...employeeFields('tgy', '托管人员', { noKey: 0 }),
  ...person(
    '接管人员',
    {
      tg_employee_name: 'employee_name',
      tg_employee_id: 'employee_id',
      tg_employee_no: 'employee_no',
      tg_dep_station_id: 'dep_station_id',
      tg_dep_station_name: 'dep_station_name',
    },
    { control: 'ryxm1', opener: newcommonOpeners.Queryemployee1 },
  ),
  tg_dep_station_id: hiddenKey(0),
  tg_dep_station_name: display('接管人岗位'),
}

export const terms = group('托管事项', {
  tg_date: text('托管周期'),
  tg_area: text('托管区域'),
  tg_memo: textarea('托管原因'),
})

/** The saved columns; a form that has dates sends them in the middle. */
export const hostingColumns = <Dates extends string = never>(...dates: Dates[]) =>
  [
    ...employeeColumns('tgy'),
    'tg_employee_id',
    'tg_employee_no',
    'tg_employee_name',
    'tg_dep_station_id',
    'tg_dep_station_name',
    ...dates,
    'tg_date',
    'tg_area',
    'tg_memo',
  ] as const

/** Shared by a handover of duties (托管, "hosting") and its cancellation: one table, with `tgbz` 1 or -1. */
export const hosting = {
  table: 'oa_hr_host',
  columns: hostingColumns(),
  checks: [
    ...headerChecks,
    ['tgy_employee_name', '请选择托管人员姓名!'],
    ['tg_employee_name', '请选择接管人员姓名!'],
    ['tg_memo', '请填写托管原因!'],
  ],
  countersign: 'next',
  pages: {
    Apply: { buttons: applicantButtons },
    Examine: { lock: { files: 'submitted' } },
  },
} as const
