/*
 * Sends the chosen day as both start and end date, so that the counts cover that day alone, and
 * links each person's row to `depbf`.
 */
import { fromFunction, quantity, report, Table } from '../engine'
import { opendepbfSearch } from '../parts/searches'

/** How many visits each of a department's people made on one day. */
export default report({
  title: '部门拜访统计',
  criteria: opendepbfSearch,
  rows: {
    qelreport: fromFunction('funclistquery_url2', 'getoaclientvisittj', {
      in_lx: ['varchar', () => '客户拜访'],
      in_dep_id: 'int',
      in_start_date: ['varchar', 'in_day1'],
      in_end_date: ['varchar', 'in_day1'],
      in_employee_name: 'varchar',
    }),
  },
  columns: {
    employee_name: { label: '姓名', width: 5.5 },
    station_name: { label: '岗位', width: 8 },
    visit_num: quantity('拜访次数', {
      width: 6,
      // `Number` gives 0 or NaN for a count that is zero, missing or not numeric, and these are
      // toned `bad`; "3" gets no tone.
      tone: (count) => (Number(count) ? undefined : 'bad'),
    }),
    valid_num: quantity('有效次数', { width: 6 }),
  },
  view: Table,
  // `depbf` reads these state names in its `loadInitial`, so change them in both places.
  rowLink: ({ employee_name }, { in_day1, in_dep_id }) => [
    'depbf',
    { employeename: employee_name, date: in_day1, depid: in_dep_id },
  ],
})
