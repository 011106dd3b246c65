import { pickerPage } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { budgetDepartment } from '../parts/budgets'

/** The departments that have a budget, from the legacy server. */
export default pickerPage({
  ...budgetDepartment,
  rows: {
    select: fromLegacyServer('Common/GetCWBM', ({ selectedcwprdid = '', budget_dep_name }) => ({
      budget_dep_name,
      cw_period_id: selectedcwprdid,
    })),
  },
  callback: 'mFYDeptCallBack',
})
