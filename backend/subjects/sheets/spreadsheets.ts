/*
 * Exchanges rows with spreadsheets: tables are exported as xls files, and uploaded workbooks
 * become rows below a parent. A separate service returns rows with their children as JSON. Forms
 * are checked by the parsers at the top, whose JSON fields are decoded and then checked in turn.
 * An export goes from select through xlsFile to the response, an import from rowsOfFile to insert.
 * Both routes check the session before they touch the tables.
 */
import { read, utils, write } from '@e965/xlsx'
import { Hono } from 'hono'
import { accepted, refuse } from '../../server/responses'
import { flag, id, list, object, optional, parse, scalar, text, type Parser } from '../../server/schema'
import { service, type Firm } from '../../server/service'
import type { Row } from '../../server/tables'

const table = object({ DBName: text, Headers: list(object({ Title: text, FieldName: text })) })
const conditions = list(object({ FieldName: text, OP: optional(text), Value: scalar }))
const orders = list(object({ OrderColName: text, ASC: flag }))

/**
 * Reads a form field that holds JSON: it must be text, then parse, then satisfy the given parser.
 * The name is passed along to the three steps, so each knows which field it is reading.
 */
const json =
  <T>(read: Parser<T>): Parser<T> =>
  (value, name) =>
    read(parse(text(value, name), name), name)

/**
 * A condition without an operator means equality.
 */
const compared = (given: ReturnType<typeof conditions>) =>
  given.map(({ FieldName, OP = '=', Value }) => ({ FieldName, OP, Value }))

/** Rows with their child rows, which have the key of their parent. */
export const exportRows = service(
  object({ MainTable: table, ChildrenTable: optional(table), SQLQueryFields: conditions }),
  ({ MainTable: { DBName }, ChildrenTable, SQLQueryFields }, { tables }) =>
    tables.select(DBName, compared(SQLQueryFields)).map((mainData) => ({
      mainData,
      childrenData:
        ChildrenTable &&
        tables.select(ChildrenTable.DBName, [
          { FieldName: `${DBName}_id`, OP: '=', Value: String(mainData[`${DBName}_id`]) },
        ]),
    })),
)

/** The library hangs on much longer cells. */
const maxCellLength = 4000

function xlsFile(rows: string[][]): Blob | undefined {
  // The header row is checked along with the others, before the workbook is built. A cell of 4000
  // characters passes, one of 4001 yields undefined, which the route answers with 413.
  if (rows.flat().some(({ length }) => length > maxCellLength)) return
  const book = utils.book_new(utils.aoa_to_sheet(rows))
  return new Blob([write(book, { bookType: 'xls', type: 'array', bookSST: true })], {
    type: 'application/vnd.ms-excel',
  })
}

/** The rows of the first worksheet; its first row names their columns. */
async function rowsOfFile(file: Blob): Promise<Row[]> {
  // Checked before the content is loaded, and outside the try, so that the catch below does not
  // replace this message with its own. Exactly 1,000,000 bytes are accepted.
  if (file.size > 1_000_000) refuse('文件不能大于 1 MB')
  try {
    const { SheetNames, Sheets } = read(await file.arrayBuffer())
    // Empty cells become empty text; without defval the library would omit them, and rows would
    // differ in their columns. A workbook without a first sheet gives no rows.
    return utils.sheet_to_json(Sheets[SheetNames[0] ?? ''] ?? {}, { defval: '' })
  } catch {
    return refuse('文件不是有效的表格')
  }
}

const exportForm = object({
  MainTableJSON: json(table),
  ExportXlsFileName: text,
  RefreshToken: text,
  SQLQueryFieldsJSON: json(conditions),
  OrderFieldsJSON: json(orders),
})

const importForm = object({
  tablename: text,
  forgKeyName: text,
  forgKeyVle: id,
  // A part sent as plain text arrives as a string, which is refused here.
  file: (value) => (value instanceof Blob ? value : refuse('file 应为文件')),
})

export const spreadsheetRoutes = ({ tables, sessions }: Firm) =>
  new Hono()
    .post('/grid/exportfile', async (context) => {
      // The form is parsed before the session check because the token is one of its fields,
      // whereas the import takes it from the header.
      const form = exportForm(await context.req.parseBody(), '请求')
      if (!sessions.personOf(form.RefreshToken, 'access')) return context.text('授权过期', 401)
      const { DBName, Headers } = form.MainTableJSON
      const rows = tables.select(DBName, compared(form.SQLQueryFieldsJSON), form.OrderFieldsJSON)
      // Headers decide both the titles and the order of the cells. Null or absent values become
      // empty cells.
      const file = xlsFile([
        Headers.map(({ Title }) => Title),
        ...rows.map((row) => Headers.map(({ FieldName }) => String(row[FieldName] ?? ''))),
      ])
      return file ? new Response(file) : context.text('数据太多', 413)
    })
    .post('/grid/import', async (context) => {
      if (!sessions.bearer(context.req.header('Authorization'), 'access'))
        return context.text('授权过期', 401)
      const { tablename, forgKeyName, forgKeyVle, file } = importForm(await context.req.parseBody(), '请求')
      // The whole file is read before the first insert, so an unreadable one adds no rows.
      const rows = await rowsOfFile(file)
      // The parent's key is set last and thus overrides a column of that name in the file.
      for (const row of rows)
        tables.insert(tablename, `${tablename}_id`, { ...row, [forgKeyName]: forgKeyVle })
      return context.json(accepted(rows.length))
    })
