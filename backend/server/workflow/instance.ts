import type { Person } from '../people'
import type { FlowVersion, Step } from './versions'

/** The states of a request with their codes, which its record keeps as `approvestatus`. */
export const statusCodes = { 拟稿: 9, 审批中: 1, 退回: 2, 结束: 6, 强制结束: 7 }

export type Status = keyof typeof statusCodes

/** One person's turn at a request, from its arrival until he or she has dealt with it. */
export interface Turn {
  todolistid: number
  person: Person
  actname: string
  createtime: string
  /** Empty while the turn waits. */
  finishedtime: string
  flow_commit: string
  isagree: boolean
  isrollback: boolean
}

/** A place on the road of a request with the people who stand there. */
export interface Position {
  act_instanceid: number
  step: Step
  turns: Turn[]
}

/** What the applicant writes on the cover of a request. */
export interface Cover {
  flow_title: string
  flow_fileno: string
  flow_archno: string
  flow_archname: string
  flow_spman: string
}

export interface Instance extends Cover {
  instanceid: number
  version: FlowVersion
  buzpkid: number
  creator: Person
  creationtime: string
  /** 0 unless its applicant has made it urgent. */
  emergency_levelid: number
  status: Status
  /** The positions passed on the way to the present one. */
  passed: Position[]
  present: Position
  /** Every turn in the order in which it was dealt with, also those whose steps were gone back on. */
  turns: Turn[]
  /** Who was sent a copy, with the notice that came with it. */
  readers: { person: Person; notice: string }[]
}

export const isEnded = ({ status }: Instance) => status === '结束' || status === '强制结束'

export const isFinished = ({ finishedtime }: Turn) => finishedtime !== ''

export const bookmark = ({ present }: Instance) => `step_${present.act_instanceid}`

export const waiting = ({ present }: Instance) => present.turns.filter((turn) => !isFinished(turn))

export const turnOf = (instance: Instance, { employee_id }: Person) =>
  waiting(instance).find(({ person }) => person.employee_id === employee_id)

/** A draft waits for its applicant, but is no item of his to-do list. */
export const todoOf = (instance: Instance, user: Person) =>
  instance.status === '拟稿' ? undefined : turnOf(instance, user)

export const isCountersign = ({ present }: Instance) => present.step.acttypename === '多人会签'

/** A countersign step goes on only with the last of its signers. */
export const isLastToSign = (instance: Instance) => !isCountersign(instance) || waiting(instance).length === 1

export const nextSteps = ({ version, passed }: Pick<Instance, 'version' | 'passed'>): Step[] =>
  version.stages[passed.length] ?? []

/** How far a request has come with a step. */
export function progress({ passed, present, status }: Instance, { act_id }: Step): 'done' | 'now' | 'ahead' {
  if (passed.some(({ step }) => step.act_id === act_id)) return 'done'
  if (present.step.act_id !== act_id) return 'ahead'
  return status === '结束' ? 'done' : 'now'
}

/** The position that this person sent on last, while nobody has acted since. */
export function withdrawable(instance: Instance, { employee_id }: Person): Position | undefined {
  const before = instance.passed.at(-1)
  const last = instance.turns.findLast(isFinished)
  if (!before || !last || last.isrollback || isEnded(instance)) return undefined
  return before.turns.includes(last) && last.person.employee_id === employee_id ? before : undefined
}

export const mayRevoke = ({ version, creator, status }: Instance, user: Person) =>
  !!version.isRevocable && creator === user && status === '审批中'

/** Whoever started a request or had a turn at it. */
export const tookPart = ({ turns }: Instance, { employee_id }: Person) =>
  turns.some(({ person }) => person.employee_id === employee_id)
