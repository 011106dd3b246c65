import { computed, ref, watch, type Ref } from 'vue'
import type { Row } from '../../core/api/answers'
import type { Page } from '../../pages/pages'
import { deleted, hasEnded, type FlowIdea } from '../../workflow/model'
import type { Flow } from './adapter'

/** The input of lock rules. A record without a flow has no status and no opinions. */
export interface LockState {
  status: string
  ideas: readonly Pick<FlowIdea, 'approver_employee_name'>[]
  applicant: string
  /** Whether the record has been saved on this page. */
  wasSaved: boolean
  /**
   * The first status of a record that was created on this page. While it lasts, the author may go on filling the record in,
   * even if the status is 审批中.
   */
  initialStatus?: string
  record: Row
  extras: Page['extras']
}

export const submitted = ({ status, initialStatus }: Pick<LockState, 'status' | 'initialStatus'>) =>
  (status === '审批中' && status !== initialStatus) || hasEnded(status)

/** Whether a request has come back to its applicant, who is then both its first and its last handler. */
export const isWithApplicant = ({ ideas, applicant }: Pick<LockState, 'ideas' | 'applicant'>) =>
  ideas.length > 1 && [ideas[0], ideas.at(-1)].every((idea) => idea?.approver_employee_name === applicant)

/** Submitted and back with the applicant. */
export const cameBack = (state: LockState) => submitted(state) && isWithApplicant(state)

const conditions = {
  never: () => false,
  always: () => true,
  /** Ended normally. */
  finished: ({ status }: LockState) => status === '结束',
  /** Ended normally or by force. */
  ended: ({ status }: LockState) => hasEnded(status),
  /** In approval, or ended. */
  submitted,
  cameBack,
}

type Condition = keyof typeof conditions | ((state: LockState) => boolean)

/** Locks while a named or custom condition holds, or any of several. */
export type LockRule = Condition | readonly Condition[]

/**
 * A rule for each part of a form. Omitted parts use the adapter's default, e.g. `cameBack` for a request's
 * rows.
 */
export interface Locks {
  /** The main fields. */
  record?: LockRule
  /** Title, archive room and addressee. Defaults to the rule for `record`. */
  header?: LockRule
  /** The row lists and the section, and also the attachments unless `files` is given. */
  rows?: LockRule
  /** Attachments. Defaults to the rule for `rows`. */
  files?: LockRule
  /** Adding attachments only. Defaults to the rule for `files`. */
  upload?: LockRule
  /** Lifts the rules once the record is saved on this page, unless the request has ended. */
  untilSaved?: boolean
}

/** Rules per part, or a single rule for the whole form. */
export type Lock = LockRule | Locks

export type Locked = Record<'record' | 'header' | 'rows' | 'files' | 'upload', boolean>

const closed: Locked = { record: true, header: true, rows: true, files: true, upload: true }

export const locksOf = (lock: Lock = {}): Locks =>
  typeof lock === 'object' && !Array.isArray(lock)
    ? (lock as Locks)
    : { record: lock as LockRule, rows: lock as LockRule }

/** Evaluates the rules. A deleted request is always fully locked. */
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

interface LockedForm {
  page: Page
  record: Row
  flow?: Flow
  isNew: Readonly<Ref<boolean>>
  canSave: boolean
  /** Whether a save lacks its follow-up. */
  isIncomplete(): boolean
}

/** The locks of an open form, which follow from its rules and from what has happened on its page. */
export function useLocks(locks: Locks, { page, record, flow, isNew, canSave, isIncomplete }: LockedForm) {
  const wasSaved = ref(false)
  const initialStatus = ref(isNew.value ? '' : undefined)
  watch(
    () => flow?.status(),
    (status) => initialStatus.value === '' && (initialStatus.value = status),
    { flush: 'sync' },
  )
  const state = computed(() => ({
    status: flow?.status() ?? '',
    ideas: flow?.ideas() ?? [],
    applicant: flow?.applicant().name ?? '',
    wasSaved: wasSaved.value,
    initialStatus: initialStatus.value,
    record,
    extras: page.extras,
  }))
  const ruleLocks = computed(() => (flow?.isReader?.() ? closed : lockOf(state.value, locks)))
  const unfinished = computed(() => !isNew.value && !ruleLocks.value.record && isIncomplete())
  /** Rows and attachments need a complete record. */
  const locked = computed(() =>
    isNew.value || unfinished.value
      ? { ...ruleLocks.value, rows: true, files: true, upload: true }
      : ruleLocks.value,
  )
  const afterSave = computed(() => lockOf({ ...state.value, wasSaved: true }, locks))
  /** Whether a part waits for a save: any part of a new record, and what the next save of a stored one unlocks. */
  const needsSave = (part: keyof Locked) =>
    canSave && !locked.value.record && locked.value[part] && (isNew.value || !afterSave.value[part])
  return { locked, ruleLocks, needsSave, unfinished, wasSaved }
}
