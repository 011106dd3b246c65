/*
 * Fills in sample leave balances, deriving the amounts from each person's position in the list, so
 * the same order gives the same figures.
 */
import type { Person } from '../../server/people'
import type { Tables } from '../../server/tables'

/** Each employee's annual leave of this year and the last. */
export function addLeave(tables: Tables, people: Person[]): void {
  const year = new Date().getFullYear()
  people.forEach(({ employee_id }, at) => {
    for (const year_num of [year - 1, year]) {
      // Days used never exceed the entitlement: at most 3 this year and 5 last year, against 5, 10
      // or 15. Position 4 gets 10 days, with 0 used this year.
      const use_num = year_num === year ? at % 4 : 5
      const balance = { year_num, employee_id, year_rest_num: 5 + (at % 3) * 5, use_num }
      tables.insert('pub_employee_year_rest_dtl', 'pub_employee_year_rest_dtl_id', balance)
    }
  })
}
