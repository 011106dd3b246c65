import { newcommonOpeners } from '../../core/pickeropeners'
import { keptKey, period, picked } from '../engine'

/** The finance period, and the department whose budget pays. */
export const budget = {
  ...period(
    '财务周期',
    'GetCWZQ',
    { cw_period_name: 'text', cw_period_id: 'value' },
    { control: 'cwpicker' },
  ),
  cw_budget_name: picked(
    '使用部门',
    {
      opener: newcommonOpeners.openfeeDept,
      needs: ({ cw_period_id }) => !cw_period_id && '请选择财务周期!',
      asks: ({ cw_period_id }) => ['depselect', cw_period_id],
      takes: ([{ cw_budget_id, budget_dep_name }]) => ({ cw_budget_id, cw_budget_name: budget_dep_name }),
    },
    { control: 'depselect' },
  ),
  cw_budget_id: keptKey(),
}

/** The columns in which a request keeps them. */
export const budgetColumns = ['cw_budget_id', 'cw_budget_name', 'cw_period_id', 'cw_period_name'] as const

/** What a request on one department's budget must say. */
export const budgetChecks = [
  ['flow_title', '请填写请请示题！'],
  ['cw_budget_id', '请选择预算使用部门!'],
] as const
