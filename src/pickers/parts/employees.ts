import { pickerPage, joinTexts, type PickerDefinition } from '../engine/definition'
import { fromFunction } from '../engine/sources'

/** A server function that finds employees by a part of their names. */
export const employeesOf = (FuncName: string) =>
  fromFunction('funclistquery_url', FuncName, { in_zj: ['varchar', 'in_employee_name'] })

/** A picker of employees who are searched by name. */
export const employeeSearch = (callback: string, rows: PickerDefinition['rows']) =>
  pickerPage({
    title: '选择人员',
    rows,
    search: { in_employee_name: '姓名' },
    lazy: true,
    requiresSearchText: true,
    text: ({ employee_name, employee_no }) => joinTexts(employee_name, employee_no),
    note: ({ dep_name, dep_station_name }) => joinTexts(dep_name, dep_station_name),
    required: '请选择人员！',
    callback,
  })
