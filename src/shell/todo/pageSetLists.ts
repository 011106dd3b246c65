import { rowOf, rowsOf, type Answer } from '../../core/api/answers'
import { userLoader } from '../../core/api/baseInfo'
import type { ApiClient, ApiUrl } from '../../core/api/apiClient'
import { flowLists, itemsOf, type TodoItem } from './flowLists'

/** Fetches one page of one of the four lists; undefined if it could not be loaded. */
export type Source = (list: number, index: number) => Promise<TodoItem[] | undefined>

export const pageSize = 10

async function fetchItems(
  api: ApiClient,
  url: ApiUrl,
  request: unknown,
  read: (answer: Answer) => TodoItem[] | string,
) {
  const answer = await api.answerTo(url, request)
  const items = answer && read(answer)
  return typeof items === 'string' ? undefined : items
}

/** Loads the lists through server functions, which need the user's post. */
export function functionSource(api: ApiClient): Source {
  const loadUser = userLoader(api)
  return async (list, index) => {
    const user = await loadUser()
    if (!user) return undefined
    const options = { post: user.employeeStationID, pageSize, status: Number }
    return fetchItems(api, 'funclistquery_url', flowLists[list]?.request(index, options), itemsOf)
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

/** The engine counts the pages of the to-dos and the drafts from 1, the others from 0. */
const engineRequests: readonly [ApiUrl, firstPage: number, object][] = [
  ['wf_getmytodolist_page_url', 1, {}],
  ['wf_getmytemplist_page_url', 1, own(9, { emergency_levelid: 0 })],
  ['wf_getmytemplist_page_url', 0, own(-3)],
  [
    'wf_getdonelist_url',
    0,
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

/** Loads the lists from the workflow engine's own endpoints. */
export const engineSource =
  (api: ApiClient): Source =>
  async (list, index) => {
    const [url, firstPage, request] = engineRequests[list]!
    return fetchItems(api, url, { ...request, pageindex: firstPage + index, pagesize: pageSize }, dataOf)
  }
