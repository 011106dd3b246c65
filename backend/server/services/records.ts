/*
 * Reads and writes rows of whichever table a request names. Single rows are found by table, key
 * column and key value; lists are chosen by conditions whose types are checked first. New rows are
 * stamped with date and author, and changes go through `change`, which also tells the flow
 * versions that use the table.
 */
import { timeText } from '../dates'
import { authorship } from '../people'
import { refuse } from '../responses'
import { flag, list, object, optional, rowText, scalar, text } from '../schema'
import { service, type Call, type Service } from '../service'

const newRow = object({ TableName: text, PKFieldName: text, BuzJSON: rowText })
const rowKey = object({ TableName: text, PKFieldName: text, BuzPKID: scalar })
const changedRow = object({ TableName: text, PKFieldName: text, BuzPKID: scalar, BuzJSON: rowText })
const condition = object({ FieldName: text, OP: text, Value: scalar, FieldType: optional(text) })
const order = object({ OrderColName: text, ASC: flag, FieldType: optional(text) })

type RowKey = ReturnType<typeof rowKey>

/**
 * Gives the stored row itself and not a copy; `change` depends on this when it assigns to the
 * result.
 */
const findRow = ({ TableName, PKFieldName, BuzPKID }: RowKey, { tables }: Call) =>
  tables.get(TableName, PKFieldName, BuzPKID)

/** The key column stays as it is, whatever the page sends for it. */
function change(changed: ReturnType<typeof changedRow>, call: Call): void {
  const row = findRow(changed, call)
  // Must be taken before the assignment, since `row` is changed in place and `onSave` needs the
  // old values to compare with.
  const before = { ...row }
  // The last source wins, so a row with `d_id` 5 that is sent `d_id` 0 and a new `memo` gets the
  // memo and keeps 5.
  Object.assign(row, changed.BuzJSON, { [changed.PKFieldName]: row[changed.PKFieldName] })
  // Several versions may share a table, and each that has an `onSave` is told.
  for (const { table, onSave } of call.versions)
    if (table === changed.TableName) onSave?.(row, call.tables, before)
}

const remove = ({ TableName, PKFieldName, BuzPKID }: RowKey, { tables }: Call) =>
  tables.remove(TableName, PKFieldName, BuzPKID)

function checkTypes(
  table: string,
  fields: { FieldType?: string | undefined }[],
  { set, fieldTypes }: Call,
): void {
  for (const { FieldType } of fields) {
    // A type may be left out, belong to the page set, or be one that is listed for this table in
    // particular.
    if (FieldType === undefined || FieldType in set.types || fieldTypes[table]?.includes(FieldType)) continue
    refuse(`此页面集没有类型“${FieldType}”`)
  }
}

/** Any table's rows, read and written by name. */
export const recordServices: Record<string, Service> = {
  'record/add': service(
    object({ BuzData: list(newRow), UseOAuthInfoToSave: optional(flag), NotSaveUserInfo: optional(flag) }),
    ({ BuzData, NotSaveUserInfo }, { tables, user, set }) => {
      const [first] = BuzData
      if (!first) return refuse('BuzData 没有要保存的数据')
      // The record is spread last, so a `make_date` or author field sent by the page replaces the
      // stamped one.
      const rows = BuzData.map(({ TableName, PKFieldName, BuzJSON }) =>
        tables.insert(TableName, PKFieldName, {
          make_date: timeText(new Date()),
          ...(NotSaveUserInfo ? {} : authorship(user)),
          ...BuzJSON,
        }),
      )
      // One page set gets the full rows; the other gets only the key of the first row, even when
      // several were saved.
      return set.insertReturnsRows ? { BuzData: rows } : rows[0]?.[first.PKFieldName]
    },
  ),
  'record/update': service(changedRow, change),
  'record/delete': service(rowKey, remove),
  'record/batchupdate': service(object({ BuzData: list(changedRow) }), ({ BuzData }, call) => {
    // All rows are looked up before the first is changed, so a lookup that fails leaves the whole
    // batch untouched.
    for (const row of BuzData) findRow(row, call)
    for (const row of BuzData) change(row, call)
  }),
  'record/batchdelete': service(object({ BuzData: list(rowKey) }), ({ BuzData }, call) => {
    for (const key of BuzData) remove(key, call)
  }),
  'record/single': service(rowKey, findRow),
  'record/list': service(
    object({ TableName: text, SQLQueryFields: list(condition), OrderFields: optional(list(order)) }),
    ({ TableName, SQLQueryFields, OrderFields = [] }, call) => {
      checkTypes(TableName, [...SQLQueryFields, ...OrderFields], call)
      return call.tables.select(TableName, SQLQueryFields, OrderFields)
    },
  ),
  'record/distinct': service(
    object({ TableName: text, SQLQueryFields: list(condition), DistinctSelectFieldName: text }),
    ({ TableName, SQLQueryFields, DistinctSelectFieldName: column }, call) => {
      checkTypes(TableName, SQLQueryFields, call)
      const rows = call.tables.select(TableName, SQLQueryFields)
      call.tables.checkColumn(TableName, column)
      // Values 3, 1, 3 in column `n` give `{ n: 3 }` and `{ n: 1 }`: a `Set` drops repeats and
      // keeps the order of first appearance.
      return [...new Set(rows.map((row) => row[column]))].map((value) => ({ [column]: value }))
    },
  ),
}
