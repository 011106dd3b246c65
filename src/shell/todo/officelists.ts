/*
 * Provides two interchangeable sources for the four request lists, one calling server functions
 * and one the workflow engine. Both pick a request by the list's position, send it through `ask`
 * and reduce the answer to items. Only the function source needs the user's post first.
 */
import { rowOf, rowsOf, type Answer } from '../../core/answers'
import { signedInUser } from '../../core/baseinfo'
import type { UserInfo } from '../../core/logins'
import type { Office, OfficeUrl } from '../../core/office'
import { flowLists, itemsOf, type TodoItem } from './flowlists'

/** Reads one page of one of the four lists; nothing when it could not be read. */
export type Source = (list: number, index: number) => Promise<TodoItem[] | undefined>

export const pageSize = 10

/**
 * An error message from `read` becomes undefined, like a missing answer, while an empty list stays
 * an empty array.
 */
async function ask(
  office: Office,
  url: OfficeUrl,
  request: unknown,
  read: (answer: Answer) => TodoItem[] | string,
) {
  const answer = await office.answerTo(url, request)
  const items = answer && read(answer)
  return typeof items === 'string' ? undefined : items
}

/** The lists as the server's functions give them, which want to know the user's post. */
export function functionSource(office: Office): Source {
  // Holds the promise, not the user, so lists loading at the same time share one lookup. It is
  // cleared when no user comes back, and the next read asks again.
  let asked: Promise<UserInfo | undefined> | undefined
  return async (list, index) => {
    const user = await (asked ??= signedInUser(office))
    if (!user) {
      asked = undefined
      return undefined
    }
    const asking = { post: user.employeeStationID, pageSize, status: Number }
    return ask(office, 'funclistquery_url', flowLists[list]?.request(index, asking), itemsOf)
  }
}

const created = { flow_createtime_start: '', flow_createtime_end: '' }
const own = (flow_status: number, urgency = {}) => ({
  model: {
    flow_type_name: '',
    flow_title: '',
    flow_status,
    ...created,
    ...urgency,
    creator_employee_name: '',
  },
})

/**
 * The order must match the tabs in `flowLists`, because both are indexed by the same list number.
 */
const engineRequests: readonly [OfficeUrl, object][] = [
  ['wf_getmytodolist_page_url', {}],
  ['wf_getmytemplist_page_url', own(9, { emergency_levelid: 0 })],
  ['wf_getmytemplist_page_url', own(-3)],
  [
    'wf_getdonelist_url',
    {
      model: {
        flow_title: '',
        flow_type_id: '',
        flowid: '',
        ...created,
        flow_todotime_start: '',
        flow_todotime_end: '',
        creator_employee_name: '',
      },
    },
  ],
]

const dataOf = (answer: Answer) => rowsOf<TodoItem>(rowOf(answer)?.data)

/** The lists as the workflow engine itself gives them. */
export const engineSource =
  (office: Office): Source =>
  async (list, pageindex) => {
    const [url, request] = engineRequests[list]!
    return ask(office, url, { ...request, pageindex, pagesize: pageSize }, dataOf)
  }
