import { day, formatDate } from '../../../core/utils/dates'
import { textOf } from '../../../core/utils/values'
import { date } from '../../engine'

const writtenDay = (value: unknown) => day(textOf(value).split(/[T ]/)[0])

const localDay = (value: unknown) =>
  textOf(value).endsWith('Z') ? formatDate(new Date(textOf(value)), 'yyyy-MM-dd') : writtenDay(value)

/**
 * The day of a meeting. Until one is chosen it may be a UTC time stamp, whose date part is yesterday early in
 * the morning. A server may return it in either time zone and in any format.
 */
export const meetingDate: typeof date = (label, options) => ({
  ...date(label, options),
  format: localDay,
  equals: (stored, known) => [localDay(known), writtenDay(known)].includes(localDay(stored)),
})
