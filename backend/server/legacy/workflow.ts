/*
 * Answers the workflow pages: starting data, details, next steps, charts and the lists of
 * requests. The lists are built by scanning the flows' instances for tasks of the user, and the
 * to-do list adds drafts, which exist only as table rows. itemList then filters, sorts and cuts
 * them by time, so both sources must yield the same row format. The version and condition given
 * out here come back with later step queries, which compare them with the current state.
 */
import { pageOf } from '../paging'
import type { Person } from '../people'
import { refuse } from '../responses'
import { id, object, scalar, text } from '../schema'
import { service } from '../service'
import { isFinished, todoOf, pendingTaskOf, waiting, type Instance, type Task } from '../workflow/instance'
import { buttons } from '../workflow/views'
import { modelService, type LegacyCall, type LegacyService } from './call'
import { chartMarkup } from './chart'
import { deal } from './deal'
import { approvers, buttonCodes, conditionOf, flowType, steps } from './steps'

/**
 * The engine names the buttons and the pages know them by code. Going through buttonCodes drops
 * names without a code and fixes the order as gonext, rollback, over.
 */
function allowedButtons(instance: Instance, user: Person) {
  // A user without a pending task is passed on as task 0.
  const allowed = buttons(instance, user, pendingTaskOf(instance, user)?.todolistid ?? 0)
  return Object.entries(buttonCodes)
    .filter(([name]) => allowed.includes(name))
    .map(([, buttonId]) => ({ buttonId }))
}

/** A task in the legacy pages' format. */
const handling = (task: Task) => ({
  appDuserName: task.person.employee_name,
  appDealTime: task.finishedtime,
  appIcontent: task.flow_commit,
  appIdeaFlag: isFinished(task) ? (task.isrollback ? '5' : '1') : '0',
})

/**
 * The form stays editable only while no step has been passed.
 */
const todoRow = (instance: Instance, { createtime }: Task) => ({
  appID: instance.instanceid,
  appOID: instance.buzpkid,
  appTID: instance.version.type,
  originalTime: createtime,
  canEditPage: !instance.passed.length,
  appTitle: instance.flow_title,
  appUserName: instance.creator.employee_name,
  appType: instance.version.name,
  appBeginTime: instance.creationtime,
})

/** The user's requests that were saved and never sent on: they wait for nobody else. */
const drafts = ({ flows, versions, tables, user }: LegacyCall) =>
  versions.flatMap((version) => {
    // Holds the record keys that already have an instance of this version; such records are no
    // drafts. The set is built once per version, so the rows below need only a quick lookup.
    const sent = new Set(
      flows.instances.filter((instance) => instance.version === version).map(({ buzpkid }) => buzpkid),
    )
    // A draft has an in_sp_id, belongs to the user and has no instance. Where modules share a
    // table, owns keeps out the records of the others; a version without it takes all rows. The
    // key is converted to a number to match buzpkid, and appID 0 marks the missing instance, as
    // flowStateOf expects.
    return tables
      .rows(version.table)
      .filter((record) => record.in_sp_id && record.employee_id === user.employee_id)
      .filter((record) => version.owns?.(record) ?? true)
      .filter((record) => !sent.has(Number(record[version.key])))
      .map((record) => ({
        appID: 0,
        appOID: Number(record[version.key]),
        appTID: version.type,
        originalTime: String(record.make_date),
        canEditPage: true,
        appTitle: String(record.in_sp_caption || version.name),
        appUserName: user.employee_name,
        appType: version.name,
        appBeginTime: String(record.make_date),
      }))
  })

/** The value of `setload` that asks for the items after those already shown. */
const older = '1'

/** The requests in which the user has such a task. */
const tasksOf = (
  { flows, user }: LegacyCall,
  taskOf: (instance: Instance, user: Person) => Task | undefined,
) =>
  flows.instances.flatMap((instance) => {
    // The callback picks at most one task per instance, so a request appears once in a list. An
    // empty array leaves the instance out.
    const task = taskOf(instance, user)
    return task ? todoRow(instance, task) : []
  })

/** Lists items, the newest first; a page goes on with what arrived before the oldest item shown. */
const itemList = (itemsOf: (call: LegacyCall) => ReturnType<typeof todoRow>[]) =>
  service(
    object({ count: id, flag: id, key: text, lastTime: text, setload: scalar }),
    ({ count, key, lastTime, setload }, call: LegacyCall) => {
      // Times are compared as text, which works only while they share one format that sorts by
      // time. An empty key matches each title, and lastTime counts only when setload is 1 and it
      // is not empty. The parsed flag is not used, but the schema requires it.
      const rows = itemsOf(call)
        .filter(({ appTitle }) => appTitle.includes(key))
        .filter(({ originalTime }) => String(setload) !== older || !lastTime || originalTime < lastTime)
        .toSorted((a, b) => b.originalTime.localeCompare(a.originalTime))
      // Items of the same second stay on one page, or the next would skip them.
      const last = rows[count - 1]?.originalTime ?? ''
      // With count 2 and times 10:03, 10:02, 10:02 and 10:01, last is 10:02 and three items are
      // returned; the next page asks for items before 10:02 and gets 10:01. If there are fewer
      // items than count, last is empty and all of them are returned.
      return { wfList: rows.filter(({ originalTime }) => originalTime >= last) }
    },
  )

const readRow = (instance: Instance) => ({
  appId: instance.instanceid,
  appO_Id: instance.buzpkid,
  appTID: instance.version.type,
  obj_Title: instance.flow_title,
  userName: instance.creator.employee_name,
  orderType: instance.version.name,
})

/** The engine's services by their addresses, which differ in their spelling. */
export const workflowServices: Record<string, LegacyService> = {
  'WorkFlow/getWokFlowStartInfo': service(
    object({ appTID: text }),
    ({ appTID }, { versions }: LegacyCall) => {
      const version = flowType(appTID, versions)
      // Equals what conditionOf gives for a request without an instance, so the first step query
      // of a new request passes its check.
      const condition = String(version.applicantStep.act_id)
      return { flowVersion: String(version.id), appTitle: version.name, condition }
    },
  ),
  'WorkFlow/GetWFDetailInfoNew': service(object({ appID: id }), ({ appID }, { flows, user }: LegacyCall) => {
    // The buttons depend on the user, but httAppDID is the first waiting task whoever holds it, or
    // null when none waits.
    const instance = flows.find(appID)
    return {
      appTitle: instance.flow_title,
      condition: conditionOf(instance),
      flowVersion: String(instance.version.id),
      httAppDID: waiting(instance)[0]?.todolistid ?? null,
      appButton: allowedButtons(instance, user),
      wfDealtList: instance.tasks.map(handling),
    }
  }),
  'WorkFlow/GetWFStepInfo': steps,
  'Workflow/GetWorkflowNextSteps': steps,
  'Workflow/GetWorkflowNextApprovers': approvers,
  'WorkFlow/WorkFlowDeal': deal,
  'WorkFlow/GetFlowSvgNodeStr': service(
    object({ App_ID: id, AppTID: text }),
    ({ App_ID, AppTID }, { flows, versions }: LegacyCall) =>
      chartMarkup(flowType(AppTID, versions), App_ID ? flows.find(App_ID) : undefined),
  ),
  'WorkFlow/getMyWFList': itemList((call) => [...tasksOf(call, todoOf), ...drafts(call)]),
  'WorkFlow/getMyWFListYb': itemList((call) =>
    tasksOf(call, ({ tasks }, user) => tasks.findLast((task) => task.person === user && isFinished(task))),
  ),
  'WorkFlow/GetWaitReadInfos': service(
    object({ CurrentPage: id, Obj_Title: text, PageSize: id, lastTime: text, setload: scalar }),
    ({ CurrentPage, Obj_Title, PageSize }, { flows, user }: LegacyCall) => {
      // Readers are matched to the user by object identity, so both must come from the same list
      // of people.
      const received = flows.instances
        .filter(({ readers }) => readers.some(({ person }) => person === user))
        .filter(({ flow_title }) => flow_title.includes(Obj_Title))
      // The list is reversed before it is cut, so the instances last in the flows come first.
      // Paging goes by number: page 2 of size 10 gives items 11 to 20. The fields lastTime and
      // setload are required but have no effect here.
      return {
        status: true,
        waitList: pageOf(received.toReversed().map(readRow), CurrentPage, PageSize).data,
      }
    },
  ),
}

/** GET endpoints. */
export const workflowQueries: Record<string, LegacyService> = {
  'WorkFlow/GetWorkflowNodeInfo': modelService(object({ NodeId: id }), ({ NodeId }, { flows }) => {
    // NodeId is the key of a task, not of a step, so the tasks of all instances are searched.
    const tasks = flows.instances.flatMap((instance) => instance.tasks)
    const task = tasks.find(({ todolistid }) => todolistid === NodeId) ?? refuse('没有此办理记录')
    return { nodeName: task.actname }
  }),
}
