import type { PageFamily } from '../../pages/family'
import PunchPage from './parts/PunchPage.vue'
import { attendanceService, punchController } from './parts/punchservers'

const servers: Record<string, typeof attendanceService> = {
  qelydkq: attendanceService,
  ydkq: punchController,
}

/** 考勤打卡: check-in and check-out of the day, one page on the servers of both generations. */
export default {
  sets: ['views', 'views_wf2'],
  pages: Object.keys(servers),
  view: (_, page) => ({ component: PunchPage, props: { server: servers[page] } }),
} satisfies PageFamily
