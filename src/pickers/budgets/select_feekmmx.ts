import { picker } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { budgetLine, linesOf } from '../parts/budgets'

const usableLines = fromFunction(
  'funclistquery_url',
  'getcwbudgetdtlcanuseinfo',
  ({ extras: { cw_budget_id }, typed: { km_name } }) => [
    ['in_cw_budget_id', 'int', cw_budget_id],
    ['in_km_name', 'varchar', km_name],
  ],
)

/** The lines of a department's budget. Only the newer back end tells those for travel from the rest. */
export default picker({
  ...budgetLine,
  rows: {
    qelselect(asked) {
      const { cw_budget_id, isfeetrip } = asked.extras
      return asked.api.name === 'views' ? usableLines(asked) : linesOf(cw_budget_id, isfeetrip)(asked)
    },
  },
  filters: 'km_name',
  callback: 'feekmmxCallBack',
})
