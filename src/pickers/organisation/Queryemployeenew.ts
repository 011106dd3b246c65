import { employeeSearch, employeesOf } from '../parts/employees'

/** Employees with their birth dates and schools, which the nomination form copies. */
export default employeeSearch('ryxzCallBack', { qelselect: employeesOf('getryselectnew') })
