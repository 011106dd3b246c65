/*
 * Checks which parts of a form a lock closes for a request in a given state. Rows of a table pair
 * a lock with a named state and the parts expected to be locked; locksOf normalizes the lock,
 * lockOf evaluates it, and the locked parts are joined into one string to compare. A state lists
 * only what differs from an unsaved request without opinions.
 */
import { expect, test } from 'vitest'
import { lockOf, locksOf, type Lock, type LockState } from './lock'

const opinions = (...names: string[]) => names.map((approver_employee_name) => ({ approver_employee_name }))
/**
 * The applicant is both first and last here, which is what isWithApplicant looks for; two opinions
 * by different people don't qualify.
 */
const back = opinions('陈晓雯', '王建国', '陈晓雯')

const states = {
  'in approval': { status: '审批中', ideas: opinions('陈晓雯', '王建国') },
  'only sent': { status: '审批中', ideas: opinions('陈晓雯') },
  'back with its applicant': { status: '审批中', ideas: back },
  'back and saved': { status: '审批中', ideas: back, wasSaved: true },
  'created here and in approval': { status: '审批中', ideas: back, wasSaved: true, initialStatus: '审批中' },
  'created here and sent on elsewhere': { status: '审批中', ideas: back, initialStatus: '拟稿' },
  withdrawn: { status: '退回', ideas: back },
  finished: { status: '结束' },
  'finished and saved': { status: '结束', wasSaved: true },
  'ended by force': { status: '强制结束' },
  deleted: { status: '已删除' },
} satisfies Record<string, Partial<LockState>>

const unsaved = { wasSaved: false }
/**
 * The names must stand in the order in which lockOf returns its parts, because the comparison is
 * between joined strings.
 */
const all = 'record header rows files upload'

// A rule for rows alone also locks files and upload, which fall back to it. With untilSaved, a
// save unlocks a request in approval, but a finished one stays locked.
test.each<[Lock, keyof typeof states, string]>([
  [{ rows: 'cameBack' }, 'only sent', ''],
  [{ rows: 'cameBack' }, 'finished', ''],
  [{ rows: 'cameBack' }, 'back with its applicant', 'rows files upload'],
  [{ rows: 'cameBack' }, 'withdrawn', ''],
  [{ rows: 'submitted' }, 'in approval', 'rows files upload'],
  [{ rows: 'submitted' }, 'created here and in approval', ''],
  [{ rows: 'cameBack' }, 'created here and in approval', ''],
  [{ rows: 'submitted' }, 'created here and sent on elsewhere', 'rows files upload'],
  [{ rows: 'submitted' }, 'ended by force', 'rows files upload'],
  [{ rows: 'submitted' }, 'withdrawn', ''],
  [['ended', 'cameBack'], 'in approval', ''],
  [['ended', 'cameBack'], 'ended by force', all],
  [['ended', 'cameBack'], 'back with its applicant', all],
  ['ended', 'back with its applicant', ''],
  ['finished', 'finished', all],
  ['finished', 'ended by force', ''],
  ['submitted', 'in approval', all],
  [{ record: 'submitted', rows: 'ended' }, 'in approval', 'record header'],
  [{ record: 'always', files: 'ended' }, 'in approval', 'record header'],
  [{ header: 'always', upload: ({ record }) => !record.open }, 'in approval', 'header upload'],
  [{ rows: 'submitted' }, 'back and saved', 'rows files upload'],
  [{ rows: 'submitted', untilSaved: true }, 'back with its applicant', 'rows files upload'],
  [{ rows: 'submitted', untilSaved: true }, 'back and saved', ''],
  [{ rows: 'submitted', untilSaved: true }, 'finished and saved', 'rows files upload'],
  ['never', 'deleted', all],
])('%j on a request that is %s locks: %s', (lock, name, expected) => {
  // The named state is spread last so that it can override the defaults, such as wasSaved.
  const state = { ideas: [], applicant: '陈晓雯', ...unsaved, record: {}, extras: {}, ...states[name] }
  const parts = Object.entries(lockOf(state, locksOf(lock)))
  expect(parts.flatMap(([part, isLocked]) => (isLocked ? part : [])).join(' ')).toBe(expected)
})
