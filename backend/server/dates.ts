const two = (number: number) => String(number).padStart(2, '0')

/** The day as "yyyy-MM-dd" in local time. */
export const dayText = (date: Date) =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

export const timeText = (date: Date) =>
  `${dayText(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`

/** Some days from today at an hour of the day; negative days lie in the past. */
export function inDays(days: number, hour = 9, minute = 0): Date {
  const today = new Date()
  return new Date(today.getFullYear(), today.getMonth(), today.getDate() + days, hour, minute)
}
