import { requestForm } from '../engine'
import { application, hpTest } from './parts/store'

/** 柏霁宁HP检测活动申请: HP tests are offered in one store. */
export default requestForm({ ...application('oa_xs_zaqsq', hpTest), title: '柏霁宁HP检测活动申请' })
