import type { Person } from '../people'
import type { FlowVersion, Step } from './versions'

/** The states of a request with their codes, which its record keeps as `approvestatus`. */
export const statusCodes = { 拟稿: 9, 审批中: 1, 退回: 2, 结束: 6, 强制结束: 7 }

export type Status = keyof typeof statusCodes

/** One person's work item on a request. */
export interface Task {
  todolistid: number
  person: Person
  actname: string
  createtime: string
  /** Empty while the task is pending. */
  finishedtime: string
  flow_commit: string
  isagree: boolean
  isrollback: boolean
}

/** One visit of a request to a step, with the tasks created for it. */
export interface Position {
  act_instanceid: number
  step: Step
  tasks: Task[]
}

/** The header fields that the applicant fills in. */
export interface FlowHeader {
  flow_title: string
  flow_fileno: string
  flow_archno: string
  flow_archname: string
  flow_spman: string
}

export interface Instance extends FlowHeader {
  instanceid: number
  version: FlowVersion
  buzpkid: number
  creator: Person
  creationtime: string
  /** 0 unless its applicant has made it urgent. */
  emergency_levelid: number
  status: Status
  /** The positions passed on the way to the current one. */
  passed: Position[]
  current: Position
  /** All tasks in order of completion, including those of steps that were rolled back. */
  tasks: Task[]
  /** Who was sent a copy, with the notice that came with it. */
  readers: { person: Person; notice: string }[]
}

export const isEnded = ({ status }: Instance) => status === '结束' || status === '强制结束'

export const isFinished = ({ finishedtime }: Task) => finishedtime !== ''

export const bookmark = ({ current }: Instance) => `step_${current.act_instanceid}`

export const waiting = ({ current }: Instance) => current.tasks.filter((task) => !isFinished(task))

export const pendingTaskOf = (instance: Instance, { employee_id }: Person) =>
  waiting(instance).find(({ person }) => person.employee_id === employee_id)

/** A draft waits for its applicant, but is no item of his to-do list. */
export const todoOf = (instance: Instance, user: Person) =>
  instance.status === '拟稿' ? undefined : pendingTaskOf(instance, user)

export const isCountersign = ({ current }: Instance) => current.step.acttypename === '多人会签'

/** A countersign step goes on only with the last of its signers. */
export const isLastToSign = (instance: Instance) => !isCountersign(instance) || waiting(instance).length === 1

export const nextSteps = ({ version, passed }: Pick<Instance, 'version' | 'passed'>): Step[] =>
  version.stages[passed.length] ?? []

/** How far a request has come with a step. */
export function progress({ passed, current, status }: Instance, { act_id }: Step): 'done' | 'now' | 'ahead' {
  if (passed.some(({ step }) => step.act_id === act_id)) return 'done'
  if (current.step.act_id !== act_id) return 'ahead'
  return status === '结束' ? 'done' : 'now'
}

/** The position that this person sent on last, while nobody has acted since. */
export function withdrawable(instance: Instance, { employee_id }: Person): Position | undefined {
  const before = instance.passed.at(-1)
  const last = instance.tasks.findLast(isFinished)
  if (!before || !last || last.isrollback || isEnded(instance)) return undefined
  return before.tasks.includes(last) && last.person.employee_id === employee_id ? before : undefined
}

export const mayRevoke = ({ version, creator, status }: Instance, user: Person) =>
  !!version.isRevocable && creator === user && status === '审批中'

/** Whether the person started the request or had a task on it. */
export const hasParticipated = ({ tasks }: Instance, { employee_id }: Person) =>
  tasks.some(({ person }) => person.employee_id === employee_id)
