import { area } from '../engine'
import { terminalPlan } from './parts/terminalPlan'

export default terminalPlan('三季度KPI考核', 'oa_plan_ejdkh', { memo: area('备注') })
