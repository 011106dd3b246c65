import type { Person } from '../people'
import {
  bookmark,
  isCountersign,
  isEnded,
  isFinished,
  mayRevoke,
  nextSteps,
  statusCodes,
  hasParticipated,
  pendingTaskOf,
  withdrawable,
  type Instance,
  type Task,
} from './instance'
import { flow_attach_savetype, stepTypes, type Step } from './versions'

/** The codes of the buttons that a user may use on a request, opened with this to-do item or with none. */
export function buttons(instance: Instance, user: Person, todolistid: number): string[] {
  if (instance.status === '拟稿') return instance.creator === user ? ['gonext', 'del'] : []
  if (isEnded(instance)) return hasParticipated(instance, user) ? ['dis'] : []
  // The number must be that of the user's own pending task. Without such a task the left side is
  // undefined and matches no number, so he gets no handler's buttons, though he may still withdraw
  // or revoke.
  const hasTask = pendingTaskOf(instance, user)?.todolistid === todolistid
  return [
    ...(hasTask ? handlerButtons(instance) : []),
    ...(withdrawable(instance, user) ? ['this'] : []),
    ...(mayRevoke(instance, user) ? ['abort'] : []),
  ]
}

function handlerButtons(instance: Instance): string[] {
  // Drafts were dealt with in buttons, so nothing passed means here that the request was returned
  // to its applicant.
  if (!instance.passed.length) return ['gonext', 'tem', 'del']
  if (isCountersign(instance)) return ['hqyes', 'hqno']
  // Free flows need their own case: nextSteps gives them an empty list, which would leave 'over'
  // as the sole way on.
  const isFree = !instance.version.stages.length
  const onwards = isFree ? ['gonext', 'over'] : [nextSteps(instance).length ? 'gonext' : 'over']
  return [...onwards, 'rollback', 'tem']
}

export const stepRow = ({ act_id, actname, acttypename }: Step) => ({
  act_id,
  actname,
  acttype: stepTypes[acttypename],
  acttypename,
})

/** Pages send their default agreement with a return too, where it means nothing. */
function agreement(task: Task): string {
  // New tasks start with isagree true, so agreement is shown just for tasks that are finished and
  // no return, while a disagreement is shown in either case.
  if (!task.isagree) return '不同意'
  return isFinished(task) && !task.isrollback ? '同意' : ''
}

const idea = (task: Task) => ({
  isprocesstxt: isFinished(task) ? '已办理' : '未办理',
  isrollback: Number(task.isrollback),
  approver_employee_name: task.person.employee_name,
  actname: task.actname,
  isagreetxt: agreement(task),
  flow_commit: task.flow_commit,
  finishedtime: task.finishedtime,
})

const state = (instance: Instance) => ({
  buzpkid: instance.buzpkid,
  flow_title: instance.flow_title,
  flow_fileno: instance.flow_fileno,
  flow_status: statusCodes[instance.status],
  flow_status_name: instance.status,
  creator_employee_name: instance.creator.employee_name,
  creationtime: instance.creationtime,
})

/**
 * The last approver is right only while finished tasks stand in order of completion; it is null
 * until a task is finished. can_edit_sheet holds for whoever has a pending task, including the
 * applicant on a draft.
 */
export const header = (instance: Instance, user: Person) => ({
  ...state(instance),
  clearbookmark: bookmark(instance),
  attach_form_type: instance.version.fileKind ?? instance.version.name,
  current_actname: instance.current.step.actname,
  creator_employee_id: instance.creator.employee_id,
  creator_employee_no: instance.creator.employee_no,
  creator_dept_id: instance.creator.dep_id,
  creator_dept_name: instance.creator.dep_name,
  creator_station_id: instance.creator.station_id,
  creator_station_name: instance.creator.station_name,
  flow_archno: instance.flow_archno,
  flow_archname: instance.flow_archname,
  flow_spman: instance.flow_spman,
  flow_attach_savetype,
  flow_name: instance.version.name,
  last_approver_employee_id: instance.tasks.findLast(isFinished)?.person.employee_id ?? null,
  can_edit_sheet: pendingTaskOf(instance, user) !== undefined,
  flowIdeas: instance.tasks.map(idea),
})

const listed = (instance: Instance) => ({
  ...state(instance),
  instanceid: instance.instanceid,
  flow_versionid: instance.version.id,
  flowid: instance.version.id,
  flow_name: instance.version.name,
  flow_type_name: instance.version.type,
  emergency_levelid: instance.emergency_levelid,
  mobile_start_viewname: instance.version.mobile_start_viewname,
  pc_start_viewname: instance.version.mobile_start_viewname,
  opfrm: '',
  // Authors go on writing a draft where they began it.
  mobile_direct_view_name:
    instance.status === '拟稿'
      ? instance.version.mobile_start_viewname
      : instance.version.mobile_direct_view_name,
})

/** The page that a to-do item names. An applicant corrects a returned request where it was started. */
function handlersPage({ version, passed, current: { step } }: Instance) {
  // Nothing passed covers returned requests, whose status is no longer 拟稿, so listed would name
  // the approvers' page for them.
  if (!passed.length) return version.mobile_start_viewname
  return step.page ? `${version.folder}/${step.page}` : version.mobile_direct_view_name
}

/**
 * The page must come after the spread, so that it replaces the one from listed.
 */
export const todoRow = (instance: Instance, task: Task) => ({
  ...listed(instance),
  mobile_direct_view_name: handlersPage(instance),
  bookmark: bookmark(instance),
  todolistid: task.todolistid,
  actname: task.actname,
  createtime: task.createtime,
})

/** A row of the drafts, of one's own requests or of those one has dealt with. */
export const queryRow = (instance: Instance) => ({
  ...listed(instance),
  clearbookmark: bookmark(instance),
  todolistid: '',
  current_actname: instance.current.step.actname,
  createtime: instance.creationtime,
})
