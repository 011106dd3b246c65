/*
 * Shows the attendance of one employee number over a range of days, from a function or a
 * controller depending on the folder.
 */
import { fromFunction, fromController, report } from '../engine'
import { punches } from '../parts/punches'
import { openMykqSearch } from '../parts/searches'

const parameters = { in_employee_no: 'varchar', in_day1: 'varchar', in_day2: 'varchar' } as const

export default report({
  title: '考勤记录',
  criteria: openMykqSearch,
  rows: {
    qelreport: fromFunction('funclistquery_url2', 'GetOAMyKQInfo', parameters),
    report: fromController('mybf', 'GetOAMyKQInfo', Object.keys(parameters)),
  },
  ...punches,
})
