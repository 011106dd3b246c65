import { pickerPage } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { budgetLine } from '../parts/budgets'

/** The lines of a department's budget (科目明细). The server expects the subject text in `budget_dep_name`. */
export default pickerPage({
  ...budgetLine,
  rows: {
    select: fromLegacyServer('feeCommon/GetKMMX', ({ extras: { cw_budget_id = '' }, inputs }) => ({
      budget_dep_name: inputs.km_name,
      cw_budget_id,
    })),
  },
  callback: 'mFYKMMXCallBack',
})
