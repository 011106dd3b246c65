import { pickerPage } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { workPeriod } from '../parts/periods'

/** Work periods of the action plans. */
export default pickerPage(
  { ...workPeriod, rows: { qelselect: fromFunction('funclistquery_url2', 'GetCurPubPeriodInfo1') } },
  ['views'],
)
