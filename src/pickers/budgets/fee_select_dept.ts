import { picker } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { budgetDepartment } from '../parts/budgets'

/** The departments that have a budget, as the first generation's server lists them. */
export default picker({
  ...budgetDepartment,
  rows: {
    select: fromLegacyServer('Common/GetCWBM', ({ extras: { selectedcwprdid = '' }, typed }) => ({
      budget_dep_name: typed.budget_dep_name,
      cw_period_id: selectedcwprdid,
    })),
  },
  callback: 'mFYDeptCallBack',
})
