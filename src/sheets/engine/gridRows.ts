/*
 * Turns the rows of a detail grid into requests to the server and its answers back into rows.
 * Reading and writing both limit themselves to the sheet through the owner's key, which is fetched
 * anew for each request. Creating, editing and removing share one function, which converts values
 * to texts unless rows are being removed.
 */
import { rowsOf, type Row } from '../../core/api/answers'
import { dataTablePost, readGrid } from '../../core/sheets/gridAccess'
import { answerOrAlert } from '../../core/api/apiClient'
import { textOf } from '../../core/utils/values'
import { assertSaved } from '../../fields/assertions'
import { createFormState } from '../../fields/formState'
import type { KeyedList, RowOwner } from '../../rows/rowList'
import { companionOf, controlText, isSelect, type GridField } from './binding'

/** The row store of a grid. `parent` is the foreign key column that references the sheet. */
export function gridRows(owner: RowOwner, { table, key, fields }: KeyedList, parent: string) {
  // A field without `render` is neither read from the server nor sent to it as a value.
  const columns = Object.keys(fields).filter((name) => fields[name]?.render)
  assertSaved(fields, [...columns, ...columns.map(companionOf)])

  /** Columns that the server has left out, or null, stay so until they are filled in. */
  function valuesOf(row: Row) {
    const formState = createFormState(owner, row)
    function sent(name: string) {
      const { serialize } = fields[name] as GridField
      return serialize && row[name] !== null
        ? serialize(row[name])
        : controlText(fields, name, row[name], formState)
    }
    // Leaving out undefined columns keeps an edit from sending values for columns that were not
    // loaded.
    const known = columns.filter((name) => row[name] !== undefined)
    return Object.fromEntries(known.map((name) => [name, sent(name)]))
  }

  /** The texts of the row's drop-downs, which are sent separately from its values. */
  const textsOf = (row: Row) =>
    columns
      .filter((name) => isSelect(fields, name) && typeof row[companionOf(name)] === 'string')
      .map((name) => ({ fieldName: companionOf(name), fieldValue: row[companionOf(name)] }))

  async function write(action: 'create' | 'edit' | 'remove', rows: readonly Row[]) {
    const isRemoval = action === 'remove'
    // Rows with the same key text would overwrite each other here. `add` passes a single row, so a
    // key that is still missing cannot collide.
    const data = Object.fromEntries(rows.map((row) => [textOf(row[key]), isRemoval ? row : valuesOf(row)]))
    const outcome = await dataTablePost('datatable_fieldupdate_url', {
      action,
      data,
      tablename: table,
      buzjson: JSON.stringify(data),
      notSaveUserInfo: true,
      forgKeyName: parent,
      forgKeyVle: owner.key(),
      additionFields: isRemoval ? [] : rows.flatMap(textsOf),
    })
    const answer = await answerOrAlert(outcome)
    // Columns in the answer win over those sent: `{ sl: '5' }` answered with `{ probe_id: 7 }`
    // gives a row with both. An answer without rows still yields an object, which `remove` counts
    // as success.
    return answer && { ...rows[0], ...rowsOf(answer)[0] }
  }

  return {
    list: () =>
      readGrid(
        'datatable_read_url',
        { columns, orderBy: columns[0] ?? '' },
        { tableName: table, SQLQueryFields: [{ FieldName: parent, Value: owner.key() }] },
      ),
    add: (row: Row) => write('create', [row]),
    update: (row: Row) => write('edit', [row]),
    remove: async (...rows: Row[]) => !!(await write('remove', rows)),
  }
}
