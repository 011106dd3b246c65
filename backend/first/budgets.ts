import { budgetLines } from '../functions/budgets'
import { id, object, text } from '../shape'
import { modelService, type FirstService } from './call'

/** The departments' budgets and their lines. */
export const budgetServices: Record<string, FirstService> = {
  'Common/GetCWBM': modelService(
    object({ budget_dep_name: text, cw_period_id: id }),
    ({ budget_dep_name, cw_period_id }, { tables }) =>
      tables.select('getbudgetdepts', [
        { FieldName: 'cw_period_id', OP: '=', Value: cw_period_id },
        { FieldName: 'budget_status', OP: '=', Value: 1 },
        { FieldName: 'budget_dep_name', OP: 'contains', Value: budget_dep_name },
      ]),
  ),
  /** The text that the subjects are sought by comes under the name of the department's. */
  'feeCommon/GetKMMX': modelService(
    object({ budget_dep_name: text, cw_budget_id: id }),
    ({ budget_dep_name, cw_budget_id }, { tables }) => budgetLines(tables, cw_budget_id, budget_dep_name),
  ),
}
