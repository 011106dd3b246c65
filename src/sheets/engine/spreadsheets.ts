import { isTrue, messageOf, rowsOf, type Answer, type Row } from '../../core/api/answers'
import { download } from '../../core/files/downloads'
import { openLogin } from '../../core/auth/entrance'
import { usableToken, xCheckToken } from '../../core/auth/logins'
import { getSettings } from '../../core/settings'
import { send } from '../../core/api/transport'
import { alert, during, toast } from '../../platform/dialogs'
import { pickFiles, saveAndOpen } from '../../platform/files'
import type { RowOwner } from '../../rows/rowList'
import type { GridButton } from './grid'
import { rowsAt, type BuzQueryField } from './sources'

/** Grid buttons for spreadsheet import and export. */

interface Column {
  Title: string
  FieldName: string
}

/** A table and its columns, as the export service expects them. */
type TableSpec = Row & { Headers: readonly Column[] }

interface Item {
  mainData?: Row
  childrenData?: Row[] | null
}

interface FullExport {
  /** The worksheet's name and the prefix of the file name. */
  name: string
  MainTable: TableSpec
  ChildrenTable?: TableSpec
  conditions(sheet: RowOwner): readonly BuzQueryField[]
  filter?(items: Item[]): Item[]
}

const titles = ({ Headers }: TableSpec) => Headers.map(({ Title }) => Title)
const cells = ({ Headers }: TableSpec, row: Row = {}) =>
  Headers.map(({ FieldName }) => String(row[FieldName] || ''))

/** Each main row followed by its child rows, indented by one column. */
export const layOut = (
  items: readonly Item[],
  main: TableSpec,
  child: TableSpec = { Headers: [] },
): string[][] => [
  titles(main),
  ...items.flatMap(({ mainData, childrenData }) => {
    const below = childrenData?.length ? [titles(child), ...childrenData.map((row) => cells(child, row))] : []
    return [cells(main, mainData), ...below.map((row) => [''].concat(row))]
  }),
]

/** An export of rows with their child rows, whose file is written on the phone. */
export const download_fulldata_excel = ({
  name,
  MainTable,
  ChildrenTable,
  conditions,
  filter,
}: FullExport): GridButton => ({
  text: '导出',
  async run({ owner }) {
    const request = { MainTable, ChildrenTable, SQLQueryFields: conditions(owner) }
    const found = rowsOf<Item>(await during('正在导出...', () => rowsAt('datatable_exportxls_url', request)))
    const items = filter?.(found) ?? found
    if (!items.length) return alert('无法获取数据,导出失败')
    const { workbook } = await import('../../core/files/workbook')
    const file = workbook(name, layOut(items, MainTable, ChildrenTable))
    if (!file) return alert('数据太多,导出失败')
    await saveAndOpen(`${name}${new Date().toISOString().replace(/[-:.]/g, '')}.xls`, file)
  },
})

interface TableExport {
  /** The name of the file. */
  name: string
  Headers: readonly Column[]
  conditions(sheet: RowOwner): readonly BuzQueryField[]
  orders?: readonly Row[]
}

/** An export of the grid's table, whose file the server writes. */
export const DownLoadXLSByTB = ({ name, Headers, conditions, orders = [] }: TableExport): GridButton => ({
  text: '下载',
  async run({ owner, definition }) {
    if (!xCheckToken()) return
    const body = new URLSearchParams({
      MainTableJSON: JSON.stringify({ DBName: definition.table, Headers }),
      ExportXlsFileName: name,
      RefreshToken: usableToken() ?? '',
      SQLQueryFieldsJSON: JSON.stringify(conditions(owner)),
      OrderFieldsJSON: JSON.stringify(orders),
    })
    const request = new Request(getSettings().jqviews.datatable_exportxlsbytb_url, { method: 'POST', body })
    await download(request, /\.xlsx?$/.test(name) ? name : `${name}.xls`, request.headers, '下载失败:')
  },
})

/** An import: the server parses the file. `parts` returns the other fields of the multipart form. */
export const uploadXLS_DTV = (
  parts: (sheet: RowOwner) => Record<string, string>,
  onSuccess: (answer: Answer) => unknown = () => toast('导入成功'),
  onFailure: (answer: Answer) => unknown = (answer) => alert(messageOf(answer)),
): GridButton => ({
  text: '导入',
  mutates: true,
  async run(list) {
    const [file] = await pickFiles({ accept: '.xls,.xlsx' })
    if (!file || !xCheckToken()) return
    const body = new FormData()
    for (const part of Object.entries(parts(list.owner))) body.append(...part)
    body.append('file', file)
    const request = {
      url: getSettings().jqviews.import_xls_url,
      body,
      authorization: `Bearer ${usableToken()}`,
    }
    const outcome = await during('正在导入...', () => send(request, ({ isSucceed }) => isTrue(isSucceed)))
    if (outcome.is === 'refused') return onFailure(outcome.answer)
    if (outcome.is === 'lost' && outcome.status === 401) return openLogin()
    if (outcome.is === 'lost') await alert('uploadXLSToTable请求错误,请联系系统管理员')
    else await onSuccess(outcome.answer)
    // The import may have succeeded even if its response was lost.
    await list.load()
  },
})
