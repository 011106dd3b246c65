/*
 * Builds a single-choice picker from one table query; the department name is no condition of it,
 * because `filterBy` takes care of that field.
 */
import { acceptedOrAlert } from '../../core/api/apiClient'
import { pickerPage } from '../engine/definition'
import { fromTable } from '../engine/sources'
import { budgetDepartment } from '../parts/budgets'

const budgets = fromTable('getbudgetdepts', ({ cw_period_id }) => [
  ['cw_period_id', '=', cw_period_id, 'integer'],
  ['budget_status', '=', 1, 'integer'],
])

/** The departments that have a budget in a finance period. */
export default pickerPage({
  ...budgetDepartment,
  rows: {
    async qelselect(context) {
      const outcome = await budgets(context)
      // Not awaited, so the rows don't wait for an alert to be closed.
      if (context.api.name === 'views') void acceptedOrAlert(outcome)
      return outcome
    },
  },
  filterBy: 'budget_dep_name',
  single: true,
  callback: 'feeDeptCallBack',
})
