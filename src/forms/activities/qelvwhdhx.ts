import { requestForm } from '../engine'
import { linesLocked, trialWriteOff } from './parts/store'

/** 澄羽试饮活动核销: the write-off of a trial-drink activity. */
export default requestForm({ ...trialWriteOff('oa_xs_vwhdhx'), ...linesLocked, title: '澄羽试饮活动核销' })
