/*
 * Searches employees by name in both folders, from a different server in each.
 */
import { acceptedOrAlert } from '../../core/api/apiClient'
import { fromLegacyServer } from '../engine/sources'
import { employeeSearch, employeesOf } from '../parts/employees'

const employees = employeesOf('getleaveemployeeselectinfo')

/** Employees for a form's first person field. */
export default employeeSearch('ryxzCallBack', {
  async qelselect(context) {
    const outcome = await employees(context)
    // Not awaited, so the rows are returned without waiting for acceptedOrAlert to finish.
    if (context.api.name === 'views') void acceptedOrAlert(outcome)
    return outcome
  },
  select: fromLegacyServer('Common/Getemployee', ({ in_employee_name }) => ({ in_employee_name })),
})
