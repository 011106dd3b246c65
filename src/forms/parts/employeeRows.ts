import type { Row } from '../../core/api/answers'
import type { RowOwner } from '../engine'

/** An `onOpen` hook that copies the record's employee into each new row. */
export function takeEmployee(row: Row, { record }: RowOwner, isNew: boolean) {
  if (isNew) row.employee_id = record.employee_id
}
