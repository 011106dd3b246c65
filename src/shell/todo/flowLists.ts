import { isRow, rowsOf, type Answer } from '../../core/api/answers'
import { functionCall, type Parameter } from '../../core/api/procedures'
import type { FlowRow } from '../openFlow'

/** A request in one of the user's lists. */
export interface TodoItem extends FlowRow {
  flow_title: string
  flow_fileno?: string
  flow_status_name?: string
  flow_type_name?: string
  creator_employee_name?: string
  /** When the to-do item and when the request were created. */
  createtime?: string
  creationtime?: string
  /** 0 unless the request is urgent. */
  emergency_levelid?: number | string
  /** The current step: `actname` in the to-do list, `current_actname` in the drafts. */
  actname?: string
  current_actname?: string
}

/** The request parameters that differ between the pages showing these lists. */
export interface QueryOptions {
  /** The user's post. */
  post: string | number
  pageSize: number
  /** Encodes a status code as the page sends it. */
  status(code: number): string | number
}

const number = (name: string, value: number | string): Parameter => [name, 'int', value]
const texts = (...names: string[]) => names.map((name): Parameter => [name, 'varchar', ''])

const post = (options: QueryOptions) => number('in_employeestationid', options.post)
const page = (index: number, { pageSize }: QueryOptions) => [
  number('in_pageindex', index),
  number('in_pagesize', pageSize),
]

/** The requests that the user has to handle, or has handled. */
const assignedQuery = (name: string, creator: string) => (index: number, options: QueryOptions) =>
  functionCall(name, [
    post(options),
    ...texts('in_flow_type_name', 'in_flow_title'),
    number('in_emergency_levelid', 0),
    ...texts('in_flow_createtime_start', 'in_flow_createtime_end'),
    ...texts('in_flow_todotime_start', 'in_flow_todotime_end'),
    ...texts('in_flow_type_id', 'in_flowid', 'in_creator_dept_name'),
    ...page(index, options),
    ...texts(creator),
  ])

/** The user's own requests with one status. */
const ownQuery = (status: number) => (index: number, options: QueryOptions) =>
  functionCall('pro_bbsp_getmytemplist_paging', [
    post(options),
    ...texts('in_flow_type_name', 'in_flow_id', 'in_flow_type_id'),
    ...texts('in_flow_title', 'in_flow_fileno', 'in_creator_employee_name'),
    number('in_emergency_levelid', 0),
    ...texts('in_flow_createtime_start', 'in_flow_createtime_end'),
    number('in_flow_status', options.status(status)),
    ...page(index, options),
  ])

export const flowLists = [
  {
    label: '待办工作',
    request: assignedQuery('pro_bbsp_getmytodolist_paging2', 'in_creator_employee_name'),
    occasion: 'handle',
    empty: '这里没有待办单据',
  },
  { label: '我的拟稿', request: ownQuery(9), occasion: 'handle', empty: '没有未提交的草稿' },
  { label: '流程查询', request: ownQuery(-3), occasion: 'view', empty: '您还没有发起过流程' },
  {
    label: '我已审批',
    request: assignedQuery('pro_bbsp_getmydonelistpaging', 'in_creempname'),
    occasion: 'view',
    empty: '您还没有审批过流程',
  },
] as const

/** The requests of one page, or an error message if the response is malformed. */
export function itemsOf(answer: Answer): TodoItem[] | string {
  if (!Array.isArray(answer.executedModel)) return 'executedModel结构错误,请联系系统管理员'
  const [first] = rowsOf(answer)
  if (!first) return 'executedModel为0,请联系系统管理员'
  const result = first.out_result
  if (!isRow(result) || result.IsSucceed !== true) return 'out_result返回结果为false,请联系系统管理员'
  const page = result.ExecutedModel
  if (!isRow(page) || !Array.isArray(page.Data)) {
    return 'out_result.ExecutedModel返回结构错误,请联系系统管理员'
  }
  return rowsOf<TodoItem>(page.Data)
}
