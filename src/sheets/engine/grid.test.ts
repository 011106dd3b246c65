/*
 * Drives the detail grid as a user would, by pressing buttons, filling in fields and answering
 * dialogs, then compares the requests and stored rows of a simulated backend. Most tests open the
 * grid with `probeGrid` and choose how a service responds just before the step that calls it. The
 * layout of exported rows is checked directly, without a grid. Request lists grow throughout a
 * test, so several checks skip the entries of earlier steps.
 */
import { read, utils, write } from '@e965/xlsx'
import { afterEach, expect, test, vi } from 'vitest'
import {
  addRow,
  fill,
  press,
  reply,
  screenText,
  visibleElements,
  submitRow,
  valueShown,
} from '../../../tests/userActions'
import { phone, type Phone } from '../../../tests/harness'
import { newest, willPick } from '../../../tests/sheets'
import { settled, until } from '../../../tests/waiting'
import { getToken } from '../../core/auth/logins'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
import type { RowOwner } from '../../rows/rowList'
import {
  clearTxtValue,
  clearTxtValueWithMCField,
  download_fulldata_excel,
  DownLoadXLSByTB,
  qel_number,
  qel_yesno_select,
  required,
  text,
  updateTxbValueInRows,
  uploadXLS_DTV,
} from '.'
import { layOut } from './spreadsheets'
import { parent, probeGrid } from './testing'

// The export test replaces `click` for all links; without this, the replacement would outlast that
// test.
afterEach(() => void vi.restoreAllMocks())

const fields = { sl: qel_number('数量'), ...qel_yesno_select('zp', '赠品') }
const rows = (it: Phone) => it.backend.tables.rows('probe')

test('a field is cleared on the server, with its text if configured, and a later save does not bring it back', async () => {
  const it = await probeGrid(fields, {
    tools: { sl: [clearTxtValue({ reload: false })], zp: [clearTxtValueWithMCField()] },
  })
  // A new line has no stored row to clear, so the button answers with a message and sends nothing.
  await press('新增')
  await press('清除')
  await reply('无法获取当前编辑数据')
  await fill({ sl: '5' })
  await submitRow()
  // The copy preserves the row as it was before clearing, since the backend's own row changes
  // later in the test.
  const [row] = structuredClone(rows(it))

  await press('修改')
  it.setResponse('grid/clear', 'refuse')
  await press('清除')
  await reply('服务器拒绝')
  expect(valueShown('zp')).toBe('是')
  it.setResponse('grid/clear', 'answer')
  // Two fields are cleared after this count, but `sl` is configured with `reload: false`, so one
  // further read is expected, not two.
  const reads = it.bodies('grid/read').length
  await press('清除')
  // Both fields have a button with the same text, so the one beside `sl` is looked up through its
  // field.
  visibleElements('[data-field=sl] .beside')[0]?.click()
  await settled()
  expect(it.bodies('grid/read')).toHaveLength(reads + 1)
  const place = { TableName: 'probe', BuzPKField: 'probe_id' }
  // The first request is the refused one and is skipped. `BuzJson` is compared as a string, so the
  // order of its properties counts as well.
  expect(it.bodies('grid/clear').slice(1)).toEqual([
    { ...place, ClearField: 'zp', BuzJson: JSON.stringify(row), ClearMCField: true },
    { ...place, ClearField: 'sl', BuzJson: expect.any(String) },
  ])
  // Saving the open editor must send the cleared values, not those it was opened with.
  await submitRow()
  expect(rows(it)).toEqual([{ ...row, sl: '', zp: '', zp_mc: '' }])
})

test('the value of a field is written to every row', async () => {
  const it = await probeGrid(fields, { tools: { sl: [updateTxbValueInRows] } })
  for (const sl of ['1', '2']) await addRow('明细', { sl })
  await press('修改')
  await fill({ sl: '77' })
  await press('批量更新')
  // One row is being edited, yet the keys of both are sent.
  expect(it.bodies('grid/batchupdate')).toMatchObject([
    { ClearField: 'sl', BatchPKIDs: rows(it).map(({ probe_id }) => probe_id), BatchUpdateNewValue: '77' },
  ])
  // Cancelling discards the editor, so both rows can show 77 only through the batch update.
  await press('取消')
  expect(screenText().match(/数量 77/g)).toHaveLength(2)
})

const starred = () => visibleElements('[data-rows] .required').map(({ innerText }) => innerText)

test('a required field is starred in a new line and in a saved one', async () => {
  await probeGrid({ sl: text('数量', required), bz: text('备注') })
  await press('新增')
  expect(starred()).toEqual(['数量'])
  await fill({ sl: '5' })
  await submitRow()
  await press('修改')
  expect(starred()).toEqual(['数量'])
})

/**
 * Numbers start at 1, as in the labels of the selectors. A number without a visible row is passed
 * over silently.
 */
async function selectRows(...numbers: number[]) {
  for (const number of numbers) {
    visibleElements(`[aria-label=选择第${number}行]`)[0]?.click()
    await settled()
  }
}

test('rows are numbered, and the selected ones are removed by one request', async () => {
  const it = await probeGrid(fields)
  for (const sl of ['11', '22', '33']) await addRow('明细', { sl })
  await selectRows(1, 3)
  it.setResponse('grid/write', () => Response.json({ error: '已被引用' }))
  // The first pass is refused with a message, the second succeeds. The question names 2 rows both
  // times, so a refusal must leave the selection intact.
  for (const refusal of ['已被引用', '']) {
    visibleElements('.buttons button').at(-1)?.click()
    await reply('您确定删除这 2 行吗?', '是')
    if (refusal) await reply(refusal)
    it.setResponse('grid/write', 'answer')
  }
  // Adding the three rows took the first three writes; the two removals follow, one request each
  // for both rows.
  expect(it.bodies('grid/write').slice(3)).toMatchObject([{ action: 'remove' }, { action: 'remove' }])
  expect(rows(it)).toMatchObject([{ sl: '22' }])
  // The remaining row was the second and is now numbered 1.
  expect(screenText()).toMatch(/刷新 1 数量 22/)
})

// In the first case the removal takes effect but its answer is lost, so the reload has to reveal
// that the row is gone. In the second the removal is confirmed and the reload fails, so the grid
// must drop the row from its own list.
test.each([
  ['grid/write', 'loseAnswer'],
  ['grid/read', 'lose'],
] as const)('removed rows disappear without an error if %s runs into "%s"', async (service, mode) => {
  const it = await probeGrid(fields)
  for (const sl of ['11', '22']) await addRow('明细', { sl })
  await selectRows(2)
  it.setResponse(service, mode)
  visibleElements('.buttons button').at(-1)?.click()
  await reply('您确定删除这 1 行吗?', '是')
  expect(shown.dialogs).toEqual([])
  expect(screenText()).toContain('11')
  expect(screenText()).not.toContain('22')
})

test.each([{}, { data: [], error: null, fieldErrors: null }])(
  'a removal that is answered with %j is no error',
  async (answer) => {
    const it = await probeGrid(fields)
    await addRow('明细', { sl: '11' })
    // The custom response takes the row out itself, because it stands in for the backend's own
    // handling.
    it.setResponse('grid/write', () => (rows(it).pop(), Response.json(answer)))
    visibleElements('.delbtn')[0]?.click()
    await reply('您确定删除这一行吗?', '是')
    expect([shown.dialogs, visibleElements('article')]).toEqual([[], []])
  },
)

const Headers = [{ Title: '数量', FieldName: 'sl' }]
/**
 * This is a function because the sheet's key is known only once a sheet is open.
 */
const conditions = (sheet: RowOwner) => [{ FieldName: parent, Value: sheet.key() }]
const MainTable = { DBName: 'oa_plan_ejdkh', Headers: [{ Title: '备注', FieldName: 'memo' }] }
const ChildrenTable = { DBName: 'probe', Headers }
const fullExport = { name: '清单', MainTable, ChildrenTable, conditions }
const imports = uploadXLS_DTV((sheet) => ({
  tablename: 'probe',
  forgKeyName: parent,
  forgKeyVle: String(sheet.key()),
}))

test('a user gets the buttons that their rights allow, in that order; the rights are fetched once', async () => {
  const it = await phone()
  const employee_id = it.backend.people[0]!.employee_id
  // The order differs from that of `unlocked` on purpose, to show which one decides. The export
  // right belongs to another resource and must not unlock anything here.
  const held = ['probe remove', 'probe import', 'other export', 'probe add', 'probe column', 'probe read']
  for (const [resourcekeyname = '', operationkeyname = ''] of held.map((right) => right.split(' ')))
    it.backend.tables.rows('pub_permission').push({ employee_id, resourcekeyname, operationkeyname })
  const unlocked = {
    read: '刷新',
    add: '新增',
    remove: '删除',
    import: '导入',
    export: '导出',
    column: '修改',
  }
  const pageAuthList = Object.entries(unlocked).map(([operationKey, dtCtrName]) => ({
    operationKey,
    dtCtrName,
    ctrType: operationKey === 'column' ? ('dtEditorColumn' as const) : ('dtEditorButton' as const),
  }))
  const buttons = [download_fulldata_excel(fullExport), imports]
  await probeGrid(fields, { buttons, rights: { resource: 'probe', pageAuthList } }, it)
  await addRow('明细', { sl: '1' })
  // With no row selected, 删除 would be hidden whatever the rights.
  await selectRows(1)
  const texts = visibleElements('[role=tabpanel] button').map(({ innerText }) => innerText.trim())
  // 修改 is absent although the `column` right is held, because its entry is a `dtEditorColumn` and
  // not a button.
  expect(texts).toEqual(['删除', '导入', '新增', '刷新'])
  // Adding a row reloads the grid, which asks for the rights again, yet a single request goes out.
  expect(it.bodies('user/rights')).toEqual([null])
})

test('an export puts child rows under their main row, indented by one column', () => {
  const items = [
    { mainData: { memo: 0 }, childrenData: null },
    { mainData: { memo: '甲' }, childrenData: [{ sl: 2 }, { sl: false }] },
  ]
  // The values 0 and false both become empty cells. The first item has null children and so gets
  // no child heading; the second gets one, shifted right like its two rows.
  expect(layOut(items, MainTable, ChildrenTable)).toEqual([
    ['备注'],
    [''],
    ['甲'],
    ['', '数量'],
    ['', '2'],
    ['', ''],
  ])
})

/** The files that the browser is given to save. */
function savedFiles() {
  // The array is returned empty and fills as links are clicked, so this must be called before the
  // export starts.
  const links: HTMLAnchorElement[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    links.push(this)
  })
  return links
}

async function rowsIn({ href }: HTMLAnchorElement) {
  const [sheet] = Object.values(read(await (await fetch(href)).arrayBuffer()).Sheets)
  return utils.sheet_to_csv(sheet!).split('\n')
}

test('rows are exported as a workbook written on the phone or by the server; without rows none is written', async () => {
  let drops = true
  const buttons = [
    download_fulldata_excel({ ...fullExport, filter: (items) => (drops ? [] : items) }),
    DownLoadXLSByTB({ name: '明细', Headers, conditions }),
  ]
  // Array elements are evaluated in order, so the grid is open before link clicks are intercepted.
  const [it, files] = [await probeGrid(fields, { buttons }), savedFiles()]
  await addRow('明细', { sl: '4711' })
  await press('导出')
  await reply('无法获取数据,导出失败')
  drops = false
  await press('导出')
  await until(() => !visibleElements('button:disabled').length, screenText)
  await press('下载')
  await until(() => files.length > 1, screenText)
  expect(files.map(({ download }) => download)).toEqual([
    expect.stringMatching(/^清单\d{8}T\d{9}Z\.xls$/),
    '明细.xls',
  ])
  // The first line ends in a comma because the child rows make the sheet two columns wide. The
  // second is the main row, whose memo is empty.
  expect(await Promise.all(files.map(rowsIn))).toEqual([
    ['备注,', ',', ',数量', ',4711'],
    ['数量', '4711'],
  ])

  const SQLQueryFields = [{ FieldName: parent, Value: newest(it).buzpkid }]
  expect(it.bodies('grid/export').at(-1)).toEqual({ MainTable, ChildrenTable, SQLQueryFields })
  // Comparing entries instead of the object also checks the order of the form fields. The grid's
  // own table serves as the main table here.
  expect(Object.entries(it.bodies('grid/exportfile')[0] as object)).toEqual([
    ['MainTableJSON', JSON.stringify(ChildrenTable)],
    ['ExportXlsFileName', '明细'],
    ['RefreshToken', getToken()?.access_token],
    ['SQLQueryFieldsJSON', JSON.stringify(SQLQueryFields)],
    ['OrderFieldsJSON', '[]'],
  ])
})

test('custom import handlers replace the default messages', async () => {
  const [onSuccess, onFailure] = [vi.fn(), vi.fn()]
  const it = await probeGrid(fields, { buttons: [uploadXLS_DTV(() => ({}), onSuccess, onFailure)] })
  // Clearing the last toast ensures that the final check sees only messages shown by the imports.
  shown.toast = ''
  for (const isSucceed of [true, false]) {
    it.setResponse('grid/import', () => Response.json({ isSucceed }))
    willPick(new File([''], '明细.xlsx'))
    await press('导入')
    await expect.poll(() => (isSucceed ? onSuccess : onFailure).mock.calls).toEqual([[{ isSucceed }]])
  }
  expect([shown.toast, shown.dialogs]).toEqual(['', []])
})

test('rows of a file are imported; a broken or huge file is refused', async () => {
  const it = await probeGrid(fields, { buttons: [imports] })
  // The second file starts with the signature of a ZIP archive, as real xlsx files do, so looking
  // at its first bytes alone would not expose it.
  for (const [file, refusal] of [
    [new File([new Uint8Array(1_000_001)], '明细.xlsx'), '文件不能大于'],
    [new File(['PK\x03\x04, and no more'], '明细.xlsx'), '文件不是有效的'],
  ] as const) {
    willPick(file)
    await press('导入')
    await reply(refusal)
  }
  expect(rows(it)).toEqual([])

  // The heading of the column is the field's name, `sl`; the grid then shows the value under the
  // label 数量.
  const book = utils.book_new(utils.aoa_to_sheet([['sl'], [36]]))
  const file = new File([write(book, { bookType: 'xlsx', type: 'array' })], '明细.xlsx')
  willPick(file)
  await press('导入')
  await expect.poll(screenText).toContain('数量 36')

  it.setResponse('grid/import', 'lose')
  willPick(file)
  await press('导入')
  await reply('uploadXLSToTable请求错误,请联系系统管理员')
  // Status 401 leads to the login page, unlike the lost request above, which ends in a message.
  it.setResponse('grid/import', () => new Response('', { status: 401 }))
  willPick(file)
  await press('导入')
  await expect.poll(() => stack.at(-1)?.path).toBe('jqviews/xlogin')
})
