import { watch } from 'vue'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import type { TypeName } from '../../core/api/procedures'
import { textOf } from '../../core/utils/values'
import type { KeyedList } from '../../rows/rowList'
import { period, procedureRows, rowPicker, valuesOf, type Field, type RowOwner } from '../engine'

/** A department that has a budget in the chosen period. */
export const budgetDepartment = (control: string, options?: Pick<Field, 'readonly' | 'saved'>) =>
  rowPicker(
    '使用部门',
    { cw_budget_name: 'budget_dep_name', cw_budget_id: 'cw_budget_id' },
    {
      opener: newcommonOpeners.openfeeDept,
      precondition: ({ cw_period_id }) => !cw_period_id && '请选择财务周期!',
      args: ({ cw_period_id }) => [control, cw_period_id],
    },
    { control, ...options },
  )

/** The finance period, and the department whose budget pays. */
export const budget = {
  ...period(
    '财务周期',
    'GetCWZQ',
    { cw_period_name: 'text', cw_period_id: 'value' },
    { control: 'cwpicker' },
  ),
  ...budgetDepartment('depselect'),
}

/** The columns in which a request saves the `budget` fields. */
export const budgetColumns = ['cw_budget_id', 'cw_budget_name', 'cw_period_id', 'cw_period_name'] as const

/** The checks of a request that draws on one department's budget. */
export const budgetChecks = [
  ['flow_title', '请填写请请示题！'],
  ['cw_budget_id', '请选择预算使用部门!'],
] as const

/** What a line copies from its subject (科目, km). */
const subjectColumns = [
  'km_name',
  'cw_budget_dtl_id',
  'km_je',
  'can_apply_je',
  'fact_use_je',
  'apply_no_use_je',
]

/** When the record gets another department, a subject chosen in the open line still belongs to the former one. */
function dropSubjectWithDepartment({ record, lists }: RowOwner, list: KeyedList) {
  const columns = subjectColumns.filter((name) => name in list.fields)
  watch(
    () => textOf(record.cw_budget_id),
    () => {
      const open = Object.values(lists).find(({ definition }) => definition === list)?.editing.value
      if (open) Object.assign(open.formState.record, valuesOf(open.before, columns))
    },
    { flush: 'sync' },
  )
}

/** The store for the lines of a fee application. `extraColumns` are sent after the common ones. */
export function feeApplicationRows(extraColumns: Record<string, TypeName> = {}) {
  const store = procedureRows({
    parent: 'oa_fee_apply_id',
    save: 'pro_oa_fee_apply_dtl_edit',
    columns: {
      oa_fee_apply_id: 'int',
      oa_fee_apply_dtl_id: 'int',
      cw_budget_dtl_id: 'int',
      apply_num: 'int',
      apply_dj: 'int',
      apply_je: 'int',
      sp_je: 'int',
      km_je: 'int',
      mx_memo: 'varchar',
      ...extraColumns,
    },
    refused: '余额不足保存失败',
    remove: 'pro_oa_fee_apply_dtl_del',
  })
  return (owner: RowOwner, list: KeyedList) => {
    dropSubjectWithDepartment(owner, list)
    return store(owner, list)
  }
}
