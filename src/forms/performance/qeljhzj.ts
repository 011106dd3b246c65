import type { KeyedList } from '../../rows/rowList'
import { curactiveList, curplanmxList, prezjactiveList, prezjmxList } from './parts/checkRows'
import { checkSheet } from './parts/checkSheet'

/** The applicant writes this text anew whenever he opens the row. */
const emptying = (list: KeyedList, field: string): KeyedList => ({
  ...list,
  onOpen: (row) => void (row[field] = ''),
})

/** The check sheet without work on activities; its approvers only read them. */
export default checkSheet({
  jhzjApply: {
    prezjmxList: emptying(prezjmxList, 'cy_analyse'),
    curplanmxList: emptying(curplanmxList, 'plan_cl'),
  },
  jhzjExamine: {
    prezjactiveList: { ...prezjactiveList, actions: [] },
    curactiveList: { ...curactiveList, actions: [] },
  },
})
