import { DateDiff as wholeUnits, formatDate } from '../../core/utils/dates'
import { textOf } from '../../core/utils/values'

/** Date helpers for sheets, whose rules differ from those in `core/utils/dates`. */

const dayLength = 86_400_000

/** Parses a day as local midnight. Any other time of day gives an invalid date. */
function ToDate(text: string): Date {
  const parts = text.replace('T00:00:00', '').split('-').map(Number)
  const [year = 0, month = 0, day] = parts
  return parts.length === 3 ? new Date(year, month - 1, day) : new Date(Number.NaN)
}

const dateOf = (date: string | Date) => (typeof date === 'string' ? ToDate(date) : date)

/** Counts days inclusively: the same day twice returns 1. */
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

/** The default period: from the first of tomorrow's month until tomorrow. */
export const InitStartEndDateCtrCurrentMonth = { start: tomorrow('yyyy-MM-01'), end: tomorrow('yyyy-MM-dd') }
