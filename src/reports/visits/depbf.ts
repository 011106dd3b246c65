/*
 * Lists a department's visits for two row sources that share title, criteria and the columns from
 * `visits`. The `qelreport` variant also takes its starting criteria from the navigation state and
 * adds a status column.
 */
import { flag, fromFunction, fromController, report } from '../engine'
import { opendepbfSearch } from '../parts/searches'
import { visits } from '../parts/visits'

const ofDepartment = { title: '部门拜访记录', criteria: opendepbfSearch, ...visits }

export default {
  // The second-generation page opens on the person who was tapped in `deprybf`.
  ...report({
    ...ofDepartment,
    // The row link in `deprybf` supplies this state under other names: `depid` becomes `in_dep_id`
    // and `date` becomes `in_day1`. Renaming one side alone would leave a criterion undefined.
    loadInitial: async ({ state }) => ({
      in_dep_id: state.depid,
      in_day1: state.date,
      in_employee_name: state.employeename,
    }),
    loadOnOpen: () => true,
    describeCriteria: ({ employeename, date }) => [employeename, date],
    rows: {
      qelreport: fromFunction('funclistquery_url', 'GetOADepBFInfo', {
        in_dep_id: 'integer',
        in_day: ['varchar', 'in_day1'],
        in_employee_name: 'varchar',
      }),
    },
    columns: { ...visits.columns, status: flag('状态', '有效', '无效') },
  }),
  ...report({
    ...ofDepartment,
    rows: {
      report: fromController('mybf', 'GetOADepBFInfo', ['in_dep_id', 'in_day:in_day1', 'in_employee_name']),
    },
  }),
}
