/*
 * Lists the user's own visits from two sources; `visits` is spread last, so its properties would
 * override those above it.
 */
import { fromController, report } from '../engine'
import { openkhbfSearch } from '../parts/searches'
import { ownVisits, visits } from '../parts/visits'

export default report({
  title: '我的拜访记录',
  criteria: openkhbfSearch,
  rows: {
    qelreport: ownVisits,
    report: fromController('mybf', 'GetOAMyBFInfo', ['in_employee_no', 'in_day']),
  },
  ...visits,
})
