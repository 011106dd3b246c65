import { expect, test } from 'vitest'
import { lockOf, type Lock } from './lock'

const open = { locked: false, rowsOpen: true }
const shut = { locked: false, rowsOpen: false }
const locked = { locked: true, rowsOpen: false }

const back = ['陈晓雯', '王建国', '陈晓雯']

test.each<[Lock, boolean, string, string[], object]>([
  ['never', false, '审批中', ['陈晓雯'], open],
  ['never', false, '结束', ['陈晓雯', '王建国'], open],
  ['never', false, '审批中', back, shut],
  ['never', false, '退回', back, open],
  ['never', true, '审批中', [], shut],
  ['never', true, '强制结束', [], shut],
  ['never', true, '退回', back, open],
  ['ended', false, '审批中', ['陈晓雯', '王建国'], open],
  ['ended', false, '强制结束', [], locked],
  ['ended', false, '审批中', back, locked],
  ['ended', true, '审批中', [], shut],
  ['approval', true, '审批中', [], locked],
  ['approval', true, '退回', [], open],
])(
  'a page that locks %s (closing rows in approval: %s) in the state %s',
  (lock, isflowend, status, names, expected) => {
    const ideas = names.map((approver_employee_name) => ({ approver_employee_name }))
    expect(lockOf({ status, ideas, applicant: '陈晓雯' }, { lock, isflowend })).toEqual(expected)
  },
)
