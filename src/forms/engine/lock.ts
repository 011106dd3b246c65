import { deleted, hasEnded, type FlowIdea } from '../../workflow/model'

/** When something is closed: never, at the regular end, at any end, or also while the request is in approval. */
export type Lock = 'never' | 'over' | 'ended' | 'approval'

export interface LockRule {
  /** When the record is closed. */
  lock?: Lock
  /** When its rows are closed, and its attachments; by default each together with the one before. */
  rowsLock?: Lock
  filesLock?: Lock
  /** Whether the status alone counts, so that a request which came back to its applicant stays open; or for its rows only. */
  byStatus?: boolean | 'rows'
}

export interface FlowState {
  status: string
  ideas: readonly Pick<FlowIdea, 'approver_employee_name'>[]
  applicant: string
}

/** What is closed. */
export type Closing = Record<'record' | 'rows' | 'files', boolean>

export const closedAll = (closed: boolean): Closing => ({ record: closed, rows: closed, files: closed })

/** What an opened request no longer lets its reader change. */
export function lockOf(
  { status, ideas, applicant }: FlowState,
  { lock = 'never', rowsLock = lock, filesLock, byStatus }: LockRule,
): Closing {
  if (status === deleted) return closedAll(true)
  const [inApproval, ended] = [status === '审批中', hasEnded(status)]
  const cameBack =
    byStatus !== true &&
    ideas.length > 1 &&
    [ideas[0], ideas.at(-1)].every((idea) => idea?.approver_employee_name === applicant)
  const closes = { never: false, over: status === '结束', ended, approval: ended || inApproval }
  const shut = cameBack && closes.approval
  const rows = closes[rowsLock] || (shut && !byStatus)
  return {
    record: closes[lock] || (lock !== 'never' && shut),
    rows,
    files: filesLock ? closes[filesLock] : rows,
  }
}
