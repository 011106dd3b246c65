import type { Office } from '../../core/office'
import type { Outcome } from '../../core/transport'
import type { Row } from '../../core/answers'
import type { Fields } from './fields'

/** Rows under a record: where they are kept and what may be changed in them. */
export interface RowList {
  title: string
  table: string
  key: string
  /** What a row shows, by field. */
  shows: Record<string, string>
  /** What can be changed in a row. */
  edits: Fields
  list(office: Office, parent: string | number): Promise<Row[] | undefined>
  update(office: Office, row: Row): Promise<Outcome>
}
