/*
 * Declares a terminal plan whose one field is a memo.
 */
import { textarea } from '../engine'
import { terminalPlan } from './parts/terminalPlan'

export default terminalPlan('三季度KPI考核', 'oa_plan_ejdkh', { memo: textarea('备注') })
