import type { Row } from '../../core/api/answers'
import type { RowOwner } from '../engine'

/** The `onOpen` of rows that carry the employee of their record beside its key. */
export function takeEmployee(row: Row, { record }: RowOwner, isNew: boolean) {
  if (isNew) row.employee_id = record.employee_id
}
