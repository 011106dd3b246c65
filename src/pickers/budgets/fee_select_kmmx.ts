import { pickerPage } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { budgetLine } from '../parts/budgets'

/** The lines of a department's budget (科目明细). The server expects the subject text in `budget_dep_name`. */
export default pickerPage({
  ...budgetLine,
  rows: {
    select: fromLegacyServer('feeCommon/GetKMMX', ({ cw_budget_id = '', km_name }) => ({
      budget_dep_name: km_name,
      cw_budget_id,
    })),
  },
  callback: 'mFYKMMXCallBack',
})
