import type { LegacyCall } from '../../server/legacy/call'
import { refuse } from '../../server/responses'
import type { Row, Value } from '../../server/tables'

/** A row owned by the requesting employee; other employees' rows are inaccessible. */
export function ownRow({ tables, user }: LegacyCall, table: string, key: string, id: Value | undefined): Row {
  const row = tables.get(table, key, id)
  const isOwn = Number(row.employee_id) === user.employee_id || row.user_id === user.employee_no
  return isOwn ? row : refuse('只能办理本人的资料')
}
