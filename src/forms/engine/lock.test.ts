import { expect, test } from 'vitest'
import { lockOf, type LockRule } from './lock'

const back = ['陈晓雯', '王建国', '陈晓雯']

test.each<[LockRule, string, string[], string]>([
  [{}, '审批中', ['陈晓雯'], ''],
  [{}, '结束', ['陈晓雯', '王建国'], ''],
  [{}, '审批中', back, 'rows files'],
  [{}, '退回', back, ''],
  [{ rowsLock: 'approval' }, '审批中', [], 'rows files'],
  [{ rowsLock: 'approval' }, '强制结束', [], 'rows files'],
  [{ rowsLock: 'approval' }, '退回', back, ''],
  [{ lock: 'ended' }, '审批中', ['陈晓雯', '王建国'], ''],
  [{ lock: 'ended' }, '强制结束', [], 'record rows files'],
  [{ lock: 'ended' }, '审批中', back, 'record rows files'],
  [{ lock: 'ended', byStatus: true }, '审批中', back, ''],
  [{ lock: 'ended', byStatus: 'rows' }, '审批中', back, 'record'],
  [{ lock: 'ended', rowsLock: 'approval' }, '审批中', [], 'rows files'],
  [{ lock: 'over' }, '结束', [], 'record rows files'],
  [{ lock: 'over' }, '强制结束', [], ''],
  [{ lock: 'approval' }, '审批中', [], 'record rows files'],
  [{ lock: 'approval' }, '退回', [], ''],
  [{ lock: 'approval', rowsLock: 'ended' }, '审批中', [], 'record'],
  [{ lock: 'approval', filesLock: 'ended' }, '审批中', back, 'record rows'],
])('%o in the state %s after %j closes: %s', (rule, status, names, expected) => {
  const ideas = names.map((approver_employee_name) => ({ approver_employee_name }))
  const closing = Object.entries(lockOf({ status, ideas, applicant: '陈晓雯' }, rule))
  expect(closing.flatMap(([part, isClosed]) => (isClosed ? part : [])).join(' ')).toBe(expected)
})
