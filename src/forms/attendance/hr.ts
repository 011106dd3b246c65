import { inSets, ofFolder } from '../../pages/family'
import PunchPage from './parts/PunchPage.vue'
import { attendanceService, punchController } from './parts/punchServers'

/** 考勤打卡: check-in and check-out of the day, one page on the servers of both generations. */
export default inSets(() =>
  ofFolder({
    qelydkq: { component: PunchPage, props: { server: attendanceService } },
    ydkq: { component: PunchPage, props: { server: punchController } },
  }),
)
