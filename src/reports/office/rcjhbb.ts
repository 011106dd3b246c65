/*
 * Queries `oa_plan_2021_v` with up to three conditions built from the criteria: employee name,
 * plan period and department name. The initial state supplies the user's department name, and the
 * rows load on opening, so the first list is already narrowed to that department.
 */
import type { Condition } from '../../core/api/queries'
import { isEmptyOrZero } from '../../core/utils/values'
import { date, flag, fromTable, report, loadUser } from '../engine'
import { openrcjhbbSearch } from '../parts/searches'

/**
 * Spreads to nothing when the value is falsy, so an unfilled criterion doesn't filter. An empty or
 * zero period arrives here as `false` and is dropped too.
 */
const ifSet = (condition: Condition) => (condition[2] ? [condition] : [])

/** The daily action plans (日常行动计划), by default those of the user's department. */
export default report(
  {
    title: '计划报表',
    criteria: openrcjhbbSearch,
    async loadInitial(context) {
      const found = await loadUser(context)
      // The key must match the one that the department condition and `describeCriteria` read.
      return found && { in_dep_name: found.employeeDeptName }
    },
    loadOnOpen: () => true,
    describeCriteria: ({ in_dep_name }) => [in_dep_name],
    rows: {
      qelreport: fromTable(
        'oa_plan_2021_v',
        ({ in_employee_name, id_plan_period_id: period, in_dep_name }) => [
          ...ifSet(['employee_name', 'Contains', in_employee_name, 'varchar']),
          ...ifSet(['plan_period_id', '=', !isEmptyOrZero(period) && period, 'int']),
          ...ifSet(['employee_deptname', 'Contains', in_dep_name, 'text']),
        ],
      ),
    },
    columns: {
      employee_name: '姓名',
      employee_deptname: '部门',
      status: flag('状态', '有效', '无效'),
      period_name: '周期',
      plan_lx: '类型',
      item_name: '事项',
      plan_rq: date('计划完成'),
    },
  },
  ['views'],
)
