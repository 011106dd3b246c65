import { signedInUser } from '../../../core/api/baseInfo'
import type { KeyedList } from '../../../rows/rowList'
import type { FormContext } from '../../engine/adapter'
import TaskToggle from './TaskToggle.vue'

/** A manager's view of a subordinate's tasks, which can only be ended or restarted here. */
export const managerCheck = (rows: KeyedList) => ({
  title: '下属任务',
  lists: { chanplist: { ...rows, actions: [], below: TaskToggle } },
  onePage: true,
  // The subordinate's post is not known here.
  loadInitial: async ({ api, page }: FormContext) =>
    (await signedInUser(api)) && { employeeID: page.extras.employee_id, employeeStationID: 0 },
  pages: { Checkemployee: {} },
})
