import type { RowList } from '../../server/legacy/module'
import { refuse } from '../../server/responses'
import { object, scalar, type Parser } from '../../server/schema'
import { same, type Row, type Tables, type Value } from '../../server/tables'

export const [table, key, title, appTID] = ['oa_fhd', 'oa_fhd_id', '发货申请', 'QEL_TESBO_YX_FHSQV2']

export const orderLines: RowList = { table: 'oa_fhd_dtl', key: 'oa_fhd_dtl_id', parent: key }
export const shipmentLines: RowList = { table: 'oa_fhd_fact_dtl', key: 'oa_fhd_fact_dtl_id', parent: key }

/**
 * One page starts the flow under the approval document's id and another under the record's key,
 * while approvers read both by the document's id. So the two are one number.
 */
export const requestOf = (tables: Tables, id: Value | undefined) => tables.get(table, key, id)

const cell: Parser<Value> = (value, name) => (value === null ? null : scalar(value, name))

/** A row with exactly these space-separated columns. */
export const columns = (names: string): Parser<Row> =>
  object(
    Object.fromEntries(
      names
        .trim()
        .split(/\s+/)
        .map((name) => [name, cell]),
    ),
  ) as Parser<Row>

export function addLine(tables: Tables, list: RowList, line: Row) {
  requestOf(tables, line[key])
  return { result: tables.insert(list.table, list.key, line)[list.key] }
}

export function removeLine(tables: Tables, list: RowList, requestId: number, lineId: number) {
  if (!same(tables.get(list.table, list.key, lineId)[key] ?? null, requestId)) refuse('明细不属于此申请')
  tables.remove(list.table, list.key, lineId)
  return { result: 1 }
}

/** The main-data code by which the ERP system knows a buying unit. */
export const unitCode = (unitId: Value | undefined) => `KH${unitId}`

/** The unit's id as a customer of the ERP system. */
export const customerCode = (unitId: Value | undefined) => `YK${unitId}`

/** Pages send a unit's id where they don't have its code. */
export const unitOf = (tables: Tables, codeOrId: Value | undefined) =>
  tables.get('xs_unit', 'unit_id', String(codeOrId).replace(/^KH/, ''))
