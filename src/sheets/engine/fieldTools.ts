import type { Row } from '../../core/api/answers'
import { answerTo, type SheetUrl } from '../../core/sheets/access'
import { textOf } from '../../core/utils/values'
import { alert } from '../../platform/dialogs'
import type { OpenRow, Rows } from '../../rows/rowList'
import { companionOf } from './binding'

/** A button beside a field of the row that is being edited. */
export interface FieldTool {
  text: string
  run(list: Rows, name: string): Promise<unknown>
}

/** The endpoint, extra request parameters, and the row's values after the change. */
interface Change {
  url: SheetUrl
  request?: Row
  values: Row
}

/** A tool that changes a field on the server, then shows the new values in the open row as saved. */
const tool = (
  text: string,
  describe: (name: string, open: OpenRow, list: Rows) => Change | { error: string },
  { reload = true } = {},
): FieldTool => ({
  text,
  async run(list, name) {
    const open = list.editing.value
    if (!open || open.isNew) return alert('无法获取当前编辑数据')
    const change = describe(name, open, list)
    if ('error' in change) return alert(change.error)
    const { table: TableName, key: BuzPKField } = list.definition
    const request = { TableName, ClearField: name, BuzJson: JSON.stringify(open.before), BuzPKField }
    if (!(await answerTo(change.url, { ...request, ...change.request }, '保存中...'))) return
    Object.assign(open.formState.record, change.values)
    open.before = { ...open.before, ...change.values }
    if (reload) await list.load()
  },
})

/** With `reload` false the grid is not reloaded afterwards. */
type ClearOptions = { reload?: boolean }

const url = 'datatable_clearfield_url'

export const clearTxtValue = (options?: ClearOptions) =>
  tool('清除', (name) => ({ url, values: { [name]: '' } }), options)

export const clearTxtValueWithMCField = (options?: ClearOptions) =>
  tool(
    '清除',
    (name) => ({ url, request: { ClearMCField: true }, values: { [name]: '', [companionOf(name)]: '' } }),
    options,
  )

/** Writes the field's value to every row of the grid. */
export const updateTxbValueInRows = tool('批量更新', (name, open, list) => {
  const BatchPKIDs = list.items.value.map((row) => row[list.definition.key])
  if (!BatchPKIDs.length) return { error: '无法获取批量更新主键ID' }
  const value = textOf(open.formState.record[name])
  return {
    url: 'datatable_batchupdatefieldsinrows_url',
    request: { BatchPKIDs, BatchUpdateNewValue: value },
    values: { [name]: value },
  }
})
