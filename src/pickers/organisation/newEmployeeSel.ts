/*
 * Feeds the employee picker from two services: one lists the departments, the other the people of
 * the department whose dep_id is passed.
 */
import { employeePicker } from '../engine/employees'

/** Employees, found in the list of departments. */
export default employeePicker({
  departments: (api) => api.newauth('wf_getdepts_url'),
  people: (api, dep_id) => api.newauth('wf_getempbydept_url', { dep_id }),
  names: {
    department: 'dep_id',
    departmentName: 'dep_name',
    person: 'employee_no',
    personName: 'employee_name',
    post: 'station_name',
  },
  callback: 'EmployeeCallBack',
})
