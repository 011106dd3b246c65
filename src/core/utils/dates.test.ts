/*
 * Checks formatted dates against fixed texts: an instant shifted to UTC, and date strings whose
 * fraction of a second is split off before parsing.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { DateToLocalStr, formatDate } from './dates'

test('DateToLocalStr gives universal time, despite its name', () => {
  expect(DateToLocalStr(new Date('2026-01-01T07:05:00+08:00'))).toBe('2025/12/31 23:05')
})

test.each([
  ['2024-03-05T08:09:10.123', '2024-03-05 08:09:10 123'],
  ['2024-03-05 23:59:59.9999999', '2024-03-05 23:59:59 999'],
  ['2024-03-05T08:09:10', '2024-03-05 08:09:10 0'],
  ['2024-03', '2024-03-01 00:00:00 0'],
  ['待定', '待定'],
])('formatDate reads %s, even with a parser that rejects fractions of a second', (text, formatted) => {
  const { parse } = Date
  // Answers NaN to a text with a dot, so those cases pass only if the fraction is removed first.
  const spy = vi.spyOn(Date, 'parse').mockImplementation((date) => (date.includes('.') ? NaN : parse(date)))
  onTestFinished(() => spy.mockRestore())
  expect(formatDate(text, 'yyyy-MM-dd hh:mm:ss S')).toBe(formatted)
})
