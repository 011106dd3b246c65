import type { FlowIdea } from '../../workflow/model'

/** When a page closes its request: never, once the flow has ended, or also while it is in approval. */
export type Lock = 'never' | 'ended' | 'approval'

export interface LockRule {
  lock: Lock
  /** Whether attachments and rows are closed while the request is in approval or has ended. */
  isflowend: boolean
}

export interface FlowState {
  status: string
  ideas: readonly Pick<FlowIdea, 'approver_employee_name'>[]
  applicant: string
}

/** What is still open of a request that has been deleted is only what the deletion brings with it. */
export const deleted = '已删除'
const ended = new Set(['结束', '强制结束', deleted])

/** What an opened request still lets its reader change. */
export function lockOf({ status, ideas, applicant }: FlowState, { lock, isflowend }: LockRule) {
  const inApproval = status === '审批中'
  const first = ideas[0]?.approver_employee_name
  const cameBack =
    ideas.length > 1 && first === applicant && ideas.at(-1)?.approver_employee_name === applicant
  const shut = (isflowend || cameBack) && (inApproval || ended.has(status))
  const locked = lock !== 'never' && (ended.has(status) || (inApproval && (lock === 'approval' || cameBack)))
  return { locked, rowsOpen: !shut && !locked }
}
