import { employeeSearch, employeesOf } from '../parts/employees'

/** Employees with their birth dates and schools, as a nomination copies them. */
export default employeeSearch('ryxzCallBack', { qelselect: employeesOf('getryselectnew') })
