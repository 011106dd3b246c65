import { expect, test } from 'vitest'
import { DateToLocalStr } from './dates'

test('DateToLocalStr gives universal time, despite its name', () => {
  expect(DateToLocalStr(new Date('2026-01-01T07:05:00+08:00'))).toBe('2025/12/31 23:05')
})
