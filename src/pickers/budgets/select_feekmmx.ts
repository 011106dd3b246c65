import { pickerPage } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { budgetLine, linesOf } from '../parts/budgets'

const usableLines = fromFunction('funclistquery_url', 'getcwbudgetdtlcanuseinfo', {
  in_cw_budget_id: ['int', 'cw_budget_id'],
  in_km_name: ['varchar', 'km_name'],
})

/** The lines of a department's budget. The `views` page set can't filter them by travel expenses. */
export default pickerPage({
  ...budgetLine,
  rows: {
    qelselect(context) {
      const { cw_budget_id, isfeetrip } = context.state
      return context.api.name === 'views' ? usableLines(context) : linesOf(cw_budget_id, isfeetrip)(context)
    },
  },
  filterBy: 'km_name',
  callback: 'feekmmxCallBack',
})
