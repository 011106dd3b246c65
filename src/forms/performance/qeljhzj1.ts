import { deleteAtOnce } from '../../workflow/steps'
import { curactiveList, prezjactiveList } from './parts/checkRows'
import { checkSheet } from './parts/checkSheet'

const activities = { prezjactiveList, curactiveList }

/** The check sheet that also plans and reviews activities. */
export default checkSheet({ jhzjApply: activities, jhzjExamine: activities }, deleteAtOnce)
