/*
 * Declares a terminal plan whose fields are those of a period.
 */
import { periodFields } from './parts/period'
import { terminalPlan } from './parts/terminalPlan'

export default terminalPlan('行动计划及跟踪', 'oa_hr_xdjhgz', periodFields({ opener: 'openCurPeriodInfo1' }))
