import { requestForm } from '../engine'
import { application, snoring } from './parts/store'

/** 黛禾鼾症诊断千店行动申请: a snoring diagnosis is offered in one store. */
export default requestForm({ ...application('oa_xs_zvsq', snoring), title: '黛禾鼾症诊断千店行动申请' })
