/*
 * Defines a request form whose header names a department's budget and whose lines ask for amounts
 * under its subjects. The department comes first, because the subject picker takes its key as an
 * argument. Picking a subject fills the line's key and budget figures, and the line checks then
 * limit the amount. The views_wf2 variant reuses the same list with the line checks and the delete
 * check switched off.
 */
import { multiply } from '../../core/utils/money'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { textarea, isEmptyOrZero, hiddenKey, number, picker, display } from '../../fields'
import { requestForm, rowList, checkRows } from '../engine'
import { budget, budgetChecks, budgetColumns, feeApplicationRows } from '../parts/budget'
import { purpose, purposeColumns } from '../parts/purpose'

interface Amounts {
  apply_num: string | number
  apply_dj: string | number
  apply_je: string | number
}

/**
 * Yields the message when the amount is above quantity × price, otherwise false. With 2.5 × 0.9 =
 * 2.25, an amount of 2.1 or 2.25 passes and 2.3 is refused.
 */
const exceedsPrice = ({ apply_num, apply_dj, apply_je }: Amounts) =>
  multiply(apply_num, apply_dj) < Number(apply_je) && '申请金额不能为0 且≤数量×单价'

/** The requested amounts, one line for each budget subject (科目). */
const chanplist = rowList({
  title: '费用明细',
  table: 'oa_fee_apply_dtl',
  fields: {
    km_name: picker(
      '科目',
      {
        opener: newcommonOpeners.openfeeKMMX,
        // A department key of 0 or an empty one counts as not chosen.
        precondition: (_, { owner }) => !owner.cw_budget_id && '请选择使用部门!',
        // Approvers choose among the travel subjects.
        args: (_, { owner, api, page }) => [
          'kmmxselect',
          owner.cw_budget_id,
          api.settings[page.path.endsWith('/Examine') ? 'isfeetrip' : 'notfeetrip'],
        ],
        // Reads the first chosen row, so the list must not be empty. The name itself is not saved;
        // cw_budget_dtl_id identifies the subject.
        toValues: ([{ cw_budget_dtl_id, km_name, km_je, can_apply_je }]) => ({
          cw_budget_dtl_id,
          km_name,
          km_je,
          can_apply_je,
        }),
      },
      { control: 'kmmxselect', saved: false },
    ),
    cw_budget_dtl_id: hiddenKey(0),
    km_je: display('预算(元)'),
    can_apply_je: display('可申请(元)', { saved: false }),
    apply_num: number('数量'),
    apply_dj: number('单价(元)'),
    apply_je: number('申请金额(元)', { initial: 0 }),
    sp_je: hiddenKey(),
    mx_memo: textarea('备注'),
    ...purpose,
    cpid: hiddenKey(0),
  },
  lockChoicesOnEdit: true,
  // Keeps the hidden sp_je equal to the requested amount, so 2.1 entered is also sent as 2.1
  // there.
  calculate(line) {
    line.sp_je = line.apply_je
  },
  checks: [['km_name', '请选择科目'], ['apply_je', '申请金额不能为0', isEmptyOrZero], exceedsPrice],
  updateChecks: [exceedsPrice],
  confirmRemove: '您确定删除',
  store: feeApplicationRows(purposeColumns),
})

/** 费用申请: an employee applies for money from a department's budget. */
export default requestForm({
  title: '费用申请',
  table: 'oa_fee_apply',
  fields: budget,
  columns: budgetColumns,
  checks: budgetChecks,
  lists: { chanplist },
  // Lines reserve budget, so they are reloaded before this check.
  before: { Del: checkRows('chanplist', (rows) => rows.length > 0 && '请删除费用明细后再删除表单', 'load') },
  // While the request is in approval, its header can still be corrected.
  lock: { record: 'ended', rows: 'submitted' },
  pages: { Apply: {}, Examine: {} },
  views_wf2: {
    lists: { chanplist: { ...chanplist, checks: [], updateChecks: false } },
    before: {},
  },
})
