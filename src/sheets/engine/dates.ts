import { DateDiff as wholeUnits, formatDate } from '../../core/utils/dates'
import { textOf } from '../../core/utils/values'

/** The sheets reckon with dates in their own way. */

const dayLength = 86_400_000

/** A day at local midnight. A text with any other time is no date. */
function ToDate(text: string): Date {
  const parts = text.replace('T00:00:00', '').split('-').map(Number)
  const [year = 0, month = 0, day] = parts
  return parts.length === 3 ? new Date(year, month - 1, day) : new Date(Number.NaN)
}

const dateOf = (date: string | Date) => (typeof date === 'string' ? ToDate(date) : date)

/** Of days both ends count: the same day twice gives 1. */
export const DateDiff = (
  first: string | Date,
  second: string | Date,
  unit: Parameters<typeof wholeUnits>[2],
) => wholeUnits(dateOf(first), dateOf(second), unit) + Number(unit === 'days')

export function days_between(one: string, other: string): number {
  const distance = Math.abs(Date.parse(one) - Date.parse(other))
  return distance === 0 ? 1 : Math.round(distance / dayLength)
}

/** A day without leading zeros. */
export const ToDateStr = (date: string | Date) => formatDate(date, 'yyyy-M-d')

export const YYYYMMDDHHMMSS = (date: unknown) => formatDate(textOf(date), 'yyyy-MM-dd hh:mm:ss')

const tomorrow = (pattern: string) => () => formatDate(Date.now() + dayLength, pattern)

/** What a new period begins with: from the first of tomorrow's month until tomorrow. */
export const InitStartEndDateCtrCurrentMonth = { start: tomorrow('yyyy-MM-01'), end: tomorrow('yyyy-MM-dd') }
