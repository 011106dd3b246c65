import type { KeyedList } from '../../rows/rowList'
import { curactiveList, curplanmxList, prezjactiveList, prezjmxList } from './parts/checkRows'
import { checkSheet } from './parts/checkSheet'

/** Clears a field whenever a row is opened, so that the applicant rewrites it. */
const clearOnOpen = (list: KeyedList, field: string): KeyedList => ({
  ...list,
  onOpen: (row) => void (row[field] = ''),
})

/** The check sheet without editable activities; approvers see them read-only. */
export default checkSheet({
  jhzjApply: {
    prezjmxList: clearOnOpen(prezjmxList, 'cy_analyse'),
    curplanmxList: clearOnOpen(curplanmxList, 'plan_cl'),
  },
  jhzjExamine: {
    prezjactiveList: { ...prezjactiveList, actions: [] },
    curactiveList: { ...curactiveList, actions: [] },
  },
})
