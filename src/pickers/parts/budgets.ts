import type { Row } from '../../core/api/answers'
import { joinTexts } from '../engine/definition'
import { fromTable } from '../engine/sources'

/** Shared options of the budget department pickers. */
export const budgetDepartment = {
  title: '选择预算部门',
  search: { budget_dep_name: '部门' },
  text: ({ budget_dep_name }: Row) => joinTexts(budget_dep_name),
  required: '请选择部门！',
}

/** Shared options of the budget line pickers. */
export const budgetLine = {
  title: '选择预算科目',
  search: { km_name: '科目' },
  text: ({ km_name }: Row) => joinTexts(km_name),
  note: ({ can_apply_je, km_je }: Row) => `可申请 ${String(can_apply_je)} 元，预算 ${String(km_je)} 元`,
  required: '请选择科目！',
}

/** The lines of a budget, optionally filtered by their travel flag. */
export const linesOf = (budget: unknown, travel?: unknown) =>
  fromTable('cw_budget_dtl', ({ km_name }) => [
    ['cw_budget_id', '=', budget, 'int'],
    ...(travel === undefined ? [] : [['travel_flag', '=', travel, 'int'] as const]),
    ...(km_name ? [['km_name', 'Contains', km_name, 'varchar'] as const] : []),
  ])
