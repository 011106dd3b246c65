import { picker } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { budgetLine } from '../parts/budgets'

/** The lines of a department's budget. The server takes the text for the subject under the department's name. */
export default picker({
  ...budgetLine,
  rows: {
    select: fromLegacyServer('feeCommon/GetKMMX', ({ extras: { cw_budget_id = '' }, typed }) => ({
      budget_dep_name: typed.km_name,
      cw_budget_id,
    })),
  },
  callback: 'mFYKMMXCallBack',
})
