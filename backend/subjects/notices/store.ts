/*
 * Keeps read marks as separate rows of notice and employee, and merges them into notices on
 * listing.
 */
import type { Person } from '../../server/people'
import type { Row, Tables } from '../../server/tables'

export function markRead(tables: Tables, { msgid = null }: Row, { employee_id }: Person): void {
  tables.rows('oa_portal_msg_read').push({ msgid, employee_id })
}

/** The published notices as listed for one employee. */
export function noticesOf(tables: Tables, { employee_id }: Person): Row[] {
  const marks = tables.rows('oa_portal_msg_read').filter((mark) => mark.employee_id === employee_id)
  // A set, so marking a notice twice does no harm.
  const read = new Set(marks.map(({ msgid }) => msgid))
  // A notice counts as published once it has a main type.
  const published = tables.rows('oa_portal_msg').filter(({ maintype_id }) => maintype_id)
  return published.map((notice) => ({ ...notice, isRead: read.has(notice.msgid ?? null) }))
}
