import { pickerPage } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { period } from '../parts/periods'

/** Periods for which goals are planned (目标计划). */
export default pickerPage(
  { ...period, rows: { qelselect: fromFunction('funclistquery_url2', 'GetCurPubPeriodInfo2') } },
  ['views'],
)
