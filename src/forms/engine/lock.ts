import type { Row } from '../../core/api/answers'
import type { Page } from '../../pages/pages'
import { deleted, hasEnded, type FlowIdea } from '../../workflow/model'

/** What decides whether a form is locked. A record without a flow has no status and no opinions. */
export interface LockState {
  status: string
  ideas: readonly Pick<FlowIdea, 'approver_employee_name'>[]
  applicant: string
  /** Whether the record has been saved on this page. */
  wasSaved: boolean
  record: Row
  extras: Page['extras']
}

export const submitted = ({ status }: Pick<LockState, 'status'>) => status === '审批中' || hasEnded(status)

const conditions = {
  never: () => false,
  always: () => true,
  /** The regular end only. */
  finished: ({ status }: LockState) => status === '结束',
  /** The regular or the forced end. */
  ended: ({ status }: LockState) => hasEnded(status),
  /** In approval, or ended. */
  submitted,
  /** Submitted, and its first and last handler are both the applicant. */
  cameBack: (state: LockState) =>
    submitted(state) &&
    state.ideas.length > 1 &&
    [state.ideas[0], state.ideas.at(-1)].every((idea) => idea?.approver_employee_name === state.applicant),
}

type Condition = keyof typeof conditions | ((state: LockState) => boolean)

/** When something is locked: while the condition holds, or any of several. */
export type LockRule = Condition | readonly Condition[]

/** A rule for each part of a form. A part without one follows the kind of form, as a request's rows follow `cameBack`. */
export interface Locks<Name = string> {
  record?: LockRule
  /** Title, archive room and addressee; by default as the record. */
  header?: LockRule
  rows?: LockRule
  /** By default as the rows. */
  files?: LockRule
  /** Adding files alone; by default as the files. */
  upload?: LockRule
  /** Single fields that can't be changed on this page. */
  fields?: readonly Name[]
  /** Whether a save lifts the locks, unless the request has ended. */
  untilSaved?: boolean
}

/** One rule locks record, rows and files alike. */
export type Lock<Name = string> = LockRule | Locks<Name>

export type Locked = Record<'record' | 'header' | 'rows' | 'files' | 'upload', boolean>

export const locksOf = (lock: Lock = {}): Locks =>
  typeof lock === 'object' && !Array.isArray(lock)
    ? (lock as Locks)
    : { record: lock as LockRule, rows: lock as LockRule }

/** What the reader of a form can no longer change. */
export function lockOf(state: LockState, locks: Locks): Locked {
  const { record = 'never', header = record, rows = 'never', files = rows, upload = files } = locks
  const isLifted = locks.untilSaved && state.wasSaved && !hasEnded(state.status)
  const holds = (rule: LockRule) =>
    state.status === deleted ||
    (!isLifted && [rule].flat().some((one) => (typeof one === 'string' ? conditions[one] : one)(state)))
  return {
    record: holds(record),
    header: holds(header),
    rows: holds(rows),
    files: holds(files),
    upload: holds(upload),
  }
}
