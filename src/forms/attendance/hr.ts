import { inSets, ofFolder } from '../../pages/family'
import PunchPage from './parts/PunchPage.vue'
import { attendanceService, punchController } from './parts/punchServers'

/** 考勤打卡: the day's check-in and check-out. One page serves the legacy and the second-generation server. */
export default inSets(() =>
  ofFolder({
    qelydkq: { component: PunchPage, props: { server: attendanceService } },
    ydkq: { component: PunchPage, props: { server: punchController } },
  }),
)
