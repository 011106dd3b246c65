import { pickerPage } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { period } from '../parts/periods'

/** Periods of the value assessments (考核周期). */
export default pickerPage({
  ...period,
  rows: { qelselect: fromFunction('funclistquery_url', 'getcurkhperiodinfo') },
})
