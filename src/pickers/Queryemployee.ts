/*
 * Builds an employee picker with one row source per folder, where `qelselect` adds a side step for
 * one page set.
 */
import { accepted } from '../core/office'
import { fromFirstServer } from './engine/sources'
import { employeeSearch, employeesOf } from './parts/employees'

const employees = employeesOf('getleaveemployeeselectinfo')

/** Employees for a form's first person field. */
export default employeeSearch('ryxzCallBack', {
  async qelselect(asked) {
    const outcome = await employees(asked)
    // Not awaited, so the rows are returned without waiting for it.
    if (asked.office.name === 'views') void accepted(outcome)
    return outcome
  },
  select: fromFirstServer('Common/Getemployee', ({ typed }) => typed),
})
