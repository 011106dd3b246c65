import { signedInUser } from '../../../core/baseinfo'
import type { KeyedList } from '../../../rows/rowlist'
import type { Basis } from '../../engine/keeping'
import TaskToggle from './TaskToggle.vue'

/** A manager's view of a subordinate's tasks, which he can only end or start again. */
export const managerCheck = (rows: KeyedList) => ({
  title: '下属任务',
  lists: { chanplist: { ...rows, can: [], below: TaskToggle } },
  onePage: true,
  // The subordinate's post is not known here.
  begins: async ({ office, page }: Basis) =>
    (await signedInUser(office)) && { employeeID: page.extras.employee_id, employeeStationID: 0 },
  pages: { Checkemployee: {} },
})
