import { employeeSearch, employeesOf } from '../parts/employees'

/** Employees for a form's second person field. */
export default employeeSearch('ryxz1CallBack', { qelselect: employeesOf('getleaveemployeeselectinfo') })
