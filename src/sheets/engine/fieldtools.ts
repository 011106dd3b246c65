import type { Row } from '../../core/answers'
import { answerTo, type SheetUrl } from '../../core/sheetaccess'
import { textOf } from '../../core/values'
import { alert } from '../../platform/dialogs'
import type { OpenRow, Rows } from '../../rows/rowlist'
import { companionOf } from './binding'

/** A button beside a field of the row that is being changed. */
export interface FieldTool {
  text: string
  run(list: Rows, name: string): Promise<unknown>
}

/** Asks the server to change a field, and shows `values` in the open row as saved once it has. */
async function change(list: Rows, open: OpenRow, url: SheetUrl, name: string, besides: Row, values: Row) {
  const { table: TableName, key: BuzPKField } = list.definition
  const request = {
    TableName,
    ClearField: name,
    BuzJson: JSON.stringify(open.before),
    BuzPKField,
    ...besides,
  }
  if (!(await answerTo(url, request, '保存中...'))) return
  Object.assign(open.filling.record, values)
  open.before = { ...open.before, ...values }
  await list.load()
}

const tool = (
  text: string,
  run: (list: Rows, open: OpenRow, name: string) => Promise<unknown>,
): FieldTool => ({
  text,
  run(list, name) {
    const open = list.opened.value
    return open && !open.isNew ? run(list, open, name) : alert('无法获取当前编辑数据')
  },
})

export const clearTxtValue = tool('清除', (list, open, name) =>
  change(list, open, 'datatable_clearfield_url', name, {}, { [name]: '' }),
)

export const clearTxtValueWithMCField = tool('清除', (list, open, name) =>
  change(
    list,
    open,
    'datatable_clearfield_url',
    name,
    { ClearMCField: true },
    { [name]: '', [companionOf(name)]: '' },
  ),
)

/** Writes what the field holds into every row of the grid. */
export const updateTxbValueInRows = tool('批量更新', (list, open, name) => {
  const BatchPKIDs = list.items.value.map((row) => row[list.definition.key])
  if (!BatchPKIDs.length) return alert('无法获取批量更新主键ID')
  const value = textOf(open.filling.record[name])
  const besides = { BatchPKIDs, BatchUpdateNewValue: value }
  return change(list, open, 'datatable_batchupdatefieldsinrows_url', name, besides, { [name]: value })
})
