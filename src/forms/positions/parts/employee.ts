import type { Row } from '../../../core/api/answers'
import { newcommonOpeners, type Opener } from '../../../core/navigation/pickerOpeners'
import { date, hidden, hiddenKey, picker, display, type Form } from '../../engine'

type Prefixed<P extends string, T> = { [K in keyof T & string as `${P}_${K}`]: T[K] }

const prefixed = <P extends string, T extends object>(prefix: P, values: T) =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [`${prefix}_${name}`, value])) as Prefixed<
    P,
    T
  >

const columns = [
  'dep_id',
  'dep_code',
  'dep_name',
  'employee_id',
  'employee_no',
  'employee_name',
  'dep_station_id',
  'dep_station_name',
] as const

/** The columns that identify an employee, in the server's order. */
export const employeeColumns = <P extends string>(prefix: P) =>
  columns.map((column) => `${prefix}_${column}` as const)

const copy = (row: Row, names: readonly string[]): Row =>
  Object.fromEntries(names.map((name) => [name, row[name] ?? '']))

interface EmployeeOptions {
  opener?: Opener
  /** The ids of department and post before anybody is chosen. */
  noKey?: string | number
  /** Whether the picker also returns the department code; otherwise the stored one is kept. */
  copiesCode?: boolean
  /** Further columns of the chosen row, which go into the fields of the same names. */
  copies?: readonly string[]
}

/** The employee whom a request is about, with department and post. Each table has its own prefix for them. */
export function employeeFields<P extends string>(
  prefix: P,
  label: string,
  { opener = newcommonOpeners.Queryemployee, noKey, copiesCode, copies = [] }: EmployeeOptions = {},
) {
  const identity = columns.filter((column) => copiesCode || column !== 'dep_code')
  const toValues = ([row]: [Row, ...Row[]]): Row => ({
    ...prefixed(prefix, copy(row, identity)),
    ...copy(row, copies),
  })
  return prefixed(prefix, {
    employee_name: picker(label, { opener, args: () => ['ryxm'], toValues }, { control: 'ryxm' }),
    employee_id: hiddenKey(),
    employee_no: hidden(''),
    dep_name: display('所在部门'),
    dep_id: hiddenKey(noKey),
    dep_code: hidden(''),
    dep_station_name: display('现任岗位'),
    dep_station_id: hiddenKey(noKey),
  })
}

/** The join date comes with the employee, and can be corrected once one has been picked on this page. */
export const joinDateFields = {
  hasPicked: hidden(false, { saved: false }),
  join_date: date('入职日期', { control: 'rssjpicker', readonly: ({ hasPicked }) => !hasPicked }),
}

/** Unlocks the join date after a pick. A date entered by hand also sets the request's title. */
export function onJoinDateChange({ record }: Pick<Form, 'record'>, field: string, subject: string) {
  if (field.endsWith('_employee_name')) record.hasPicked = true
  if (field === 'join_date' && record.join_date)
    record.flow_title = `${record.employeeName}${subject}(${record.join_date})`
}
