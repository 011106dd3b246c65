import { refuse } from '../responses'
import type { Call } from '../service'
import { isFinished, statusCodes, todoOf, type Instance } from '../workflow/instance'
import { flowTypes, type FlowVersion } from '../workflow/versions'
import { queryRow, todoRow } from '../workflow/views'
import { serverFunction, type ServerFunction } from './function'

/** What the text filters are looked for in. */
const texts: Record<string, (instance: Instance) => string> = {
  in_flow_title: ({ flow_title }) => flow_title,
  in_flow_fileno: ({ flow_fileno }) => flow_fileno,
  in_flow_type_name: ({ version }) => version.type,
  in_creator_employee_name: ({ creator }) => creator.employee_name,
  in_creempname: ({ creator }) => creator.employee_name,
  in_creator_dept_name: ({ creator }) => creator.dep_name,
}

/** The numbers by which flows and their types are filtered. */
const numbers: Record<string, (version: FlowVersion, versions: FlowVersion[]) => number | undefined> = {
  in_flow_id: ({ id }) => id,
  in_flowid: ({ id }) => id,
  in_flow_type_id: ({ type }, versions) =>
    flowTypes(versions).find(({ flow_type_name }) => flow_type_name === type)?.flow_type_id,
}

/** Which requests are asked for, by the names of the filters above and by these. */
interface Filters extends Record<string, string | number> {
  in_employeestationid: number
  in_flow_createtime_start: string
  in_flow_createtime_end: string
  in_pageindex: number
  in_pagesize: number
}

/** One page of a list of requests, the newest first; pages count from 0. */
function page<Item>(
  filters: Filters,
  { flows, user, versions }: Call,
  item: (instance: Instance) => Item | undefined,
) {
  const { in_flow_createtime_start: from, in_flow_createtime_end: to } = filters
  const { in_pageindex: index, in_pagesize: size } = filters
  if (filters.in_employeestationid !== user.station_id) refuse('只能查询本人岗位的流程')
  if (size < 1 || index < 0) refuse('in_pagesize 应大于 0，in_pageindex 从 0 开始')
  const rows = flows.instances
    .filter((instance) => {
      const day = instance.creationtime.slice(0, 10)
      return day >= from && (!to || day <= to)
    })
    .filter((instance) =>
      Object.entries(filters).every(
        ([name, value]) => texts[name]?.(instance).includes(String(value)) ?? true,
      ),
    )
    .filter(({ version }) =>
      Object.entries(filters).every(([name, value]) => {
        const number = value && numbers[name]?.(version, versions)
        return !number || String(number) === String(value)
      }),
    )
    .map(item)
    .filter((row) => row !== undefined)
    .toReversed()
  return { Total: rows.length, Data: rows.slice(index * size, (index + 1) * size) }
}

const outResult = (ExecutedModel: object) => [{ out_result: { IsSucceed: true, ExecutedModel } }]

/** One's own requests: the drafts by their code, all by a negative one. */
export const ownRequests = (filters: Filters & { in_flow_status: number }, call: Call) =>
  page(filters, call, (instance) => {
    const isAsked = filters.in_flow_status < 0 || statusCodes[instance.status] === filters.in_flow_status
    return isAsked && instance.creator === call.user ? queryRow(instance) : undefined
  })

/** The requests that wait for the user. */
export const todoRequests = (filters: Filters, call: Call) =>
  page(filters, call, (instance) => {
    const task = todoOf(instance, call.user)
    return task && todoRow(instance, task)
  })

/** The requests of others that the user has dealt with. */
export const doneRequests = (filters: Filters, call: Call) =>
  page(filters, call, (instance) => {
    const isHandled = instance.tasks.some((task) => task.person === call.user && isFinished(task))
    return isHandled && instance.creator !== call.user ? queryRow(instance) : undefined
  })

const handled = {
  in_employeestationid: 'int',
  in_flow_type_name: 'varchar',
  in_flow_title: 'varchar',
  in_emergency_levelid: 'int',
  in_flow_createtime_start: 'varchar',
  in_flow_createtime_end: 'varchar',
  in_flow_todotime_start: 'varchar',
  in_flow_todotime_end: 'varchar',
  in_flow_type_id: 'varchar',
  in_flowid: 'varchar',
  in_creator_dept_name: 'varchar',
  in_pageindex: 'int',
  in_pagesize: 'int',
} as const

/** The lists of the to-do pages. */
export const flowLists: Record<string, ServerFunction> = {
  pro_bbsp_getmytodolist_paging2: serverFunction(
    { ...handled, in_creator_employee_name: 'varchar' },
    (filters, call) => outResult(todoRequests(filters, call)),
  ),
  pro_bbsp_getmydonelistpaging: serverFunction({ ...handled, in_creempname: 'varchar' }, (filters, call) =>
    outResult(doneRequests(filters, call)),
  ),
  pro_bbsp_getmytemplist_paging: serverFunction(
    {
      in_employeestationid: 'int',
      in_flow_type_name: 'varchar',
      in_flow_id: 'varchar',
      in_flow_type_id: 'varchar',
      in_flow_title: 'varchar',
      in_flow_fileno: 'varchar',
      in_creator_employee_name: 'varchar',
      in_emergency_levelid: 'int',
      in_flow_createtime_start: 'varchar',
      in_flow_createtime_end: 'varchar',
      in_flow_status: 'int',
      in_pageindex: 'int',
      in_pagesize: 'int',
    },
    (filters, call) => outResult(ownRequests(filters, call)),
  ),
  pro_bb_sp_flowinstance_emergency_update: serverFunction(
    { in_instanceid: 'varchar', in_emergency_levelid: 'int' },
    ({ in_instanceid, in_emergency_levelid }, { flows, user }) => {
      const instance = flows.find(Number(in_instanceid))
      if (instance.creator !== user) refuse('只能加急本人发起的流程')
      instance.emergency_levelid = in_emergency_levelid
      return { out_result: 1 }
    },
  ),
}
