import { requestForm } from '../engine'
import { hpTest, linesLocked, writeOff } from './parts/store'

/** 柏霁宁HP检测活动核销: the write-off of an HP-test activity. */
export default requestForm({
  ...writeOff('oa_xs_zaqhx', hpTest),
  title: '柏霁宁HP检测活动核销',
  pages: { Apply: {}, Examine: linesLocked },
})
