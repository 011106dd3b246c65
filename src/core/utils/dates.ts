const padded = (value: number, token: string) =>
  token.length > 1 ? String(value).padStart(2, '0') : String(value)

/** Parses a date as local time, even a string without a time of day. */
function localDate(value: string | number | Date) {
  if (typeof value !== 'string') return new Date(value)
  // Safari can't parse a fraction of a second in a date with slashes.
  const [, fraction = ''] = /:\d\d(\.\d+)/.exec(value) ?? []
  const text = value
    .replace(fraction, '')
    .replace(/^\d{4}-\d\d$/, '$&-01')
    .replaceAll('T', ' ')
    .replaceAll('-', '/')
  return new Date(Date.parse(text) + Math.floor(Number(fraction) * 1000))
}

/** Formats a date with a pattern such as "yyyy-MM-dd hh:mm:ss"; q is the quarter, S the milliseconds. */
export function formatDate(value: string | number | Date | null | undefined, pattern: string): string {
  if (!value) return value === 0 ? '0' : ''
  const date = localDate(value)
  if (Number.isNaN(date.getTime())) return String(value)
  const month = date.getMonth() + 1
  const parts: [RegExp, (token: string) => string][] = [
    [/y+/, (token) => String(date.getFullYear()).slice(-token.length)],
    [/M+/, (token) => padded(month, token)],
    [/d+/, (token) => padded(date.getDate(), token)],
    [/h+/, (token) => padded(date.getHours(), token)],
    [/m+/, (token) => padded(date.getMinutes(), token)],
    [/s+/, (token) => padded(date.getSeconds(), token)],
    [/q+/, (token) => padded(Math.ceil(month / 3), token)],
    [/S/, () => String(date.getMilliseconds())],
  ]
  return parts.reduce((text, [token, format]) => text.replace(token, format), pattern)
}

/** Formats a date in UTC as "yyyy/MM/dd hh:mm". */
export const DateToLocalStr = (date: Date) => formatDate(date.toISOString().slice(0, 19), 'yyyy/MM/dd hh:mm')

const unitMilliseconds = {
  weeks: 604_800_000,
  days: 86_400_000,
  hours: 3_600_000,
  minutes: 60_000,
  seconds: 1000,
}

/** Whole units from the first date to the second, rounded down; the same day twice gives 0 days. */
export function DateDiff(
  date1: string | Date,
  date2: string | Date,
  unit: 'years' | 'months' | keyof typeof unitMilliseconds,
): number {
  const [from, to] = [new Date(date1), new Date(date2)]
  const milliseconds = to.getTime() - from.getTime()
  if (Number.isNaN(milliseconds)) return Number.NaN
  const years = to.getFullYear() - from.getFullYear()
  if (unit === 'years') return years
  if (unit === 'months') return years * 12 + to.getMonth() - from.getMonth()
  return Math.floor(milliseconds / unitMilliseconds[unit])
}

/** Formats a date from the server as "yyyy-MM-dd". */
export const day = (date: unknown) => formatDate(String(date ?? ''), 'yyyy-MM-dd')

export const today = () => formatDate(new Date(), 'yyyy-MM-dd')
