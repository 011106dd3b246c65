import { pickerPage } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { workPeriod } from '../parts/periods'

const periods = fromFunction('funclistquery_url2', 'GetCurPubPeriodInfo')

/** Work periods of the performance checks and of the reports about them. */
export default pickerPage({ ...workPeriod, rows: { qelselect: periods, select: periods } })
