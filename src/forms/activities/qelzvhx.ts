import { requestForm } from '../engine'
import { snoring, writeOff } from './parts/store'

/** 黛禾鼾症诊断千店行动核销: the write-off of a snoring-diagnosis activity. */
export default requestForm({ ...writeOff('oa_xs_zvhx', snoring), title: '黛禾鼾症诊断千店行动核销' })
