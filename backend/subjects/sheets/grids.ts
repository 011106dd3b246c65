/*
 * Serves a grid in the browser through four routes that read rows, write rows, list files and
 * change files. Each request passes through serve, which checks the bearer token, turns the form
 * into a nested object and hands it to the answering function along with the firm. That function
 * has exact check the fields before it works on tables or files. Rows and file lists both end in
 * viewed, which searches, sorts and pages them.
 */
import { Hono, type Context } from 'hono'
import { fileRow } from '../../server/files'
import { Refusal, refuse } from '../../server/responses'
import { flag, id, list, object, optional, parse, text, type Parser } from '../../server/schema'
import type { Firm } from '../../server/service'
import { Tables, type Row } from '../../server/tables'

/** The grid services, which accept form data and respond without an envelope. */

type Nested = Record<string, unknown>

/** Builds a request from parts with names such as SQLQueryFields[0][Value]. */
function nested(form: FormData): Nested {
  // Objects without a prototype keep names such as constructor or __proto__ ordinary keys;
  // otherwise the walk below could step into inherited members.
  const request: Nested = Object.create(null)
  for (const [name, value] of form) {
    // SQLQueryFields[0][Value] becomes the keys SQLQueryFields, 0 and Value. The last one receives
    // the value, the others lead to it.
    const keys = name.replaceAll(']', '').split('[')
    const last = keys.pop() ?? ''
    // Missing levels are created on the way and existing ones reused, so the parts of one entry
    // meet in one object. A plain name has no outer keys and is set on the request itself. If a
    // name is repeated, its last value stays.
    keys.reduce((outer, key) => (outer[key] ??= Object.create(null)) as Nested, request)[last] = value
  }
  return request
}

/** A list is sent as indexed parts, and an empty one is omitted. */
const listed =
  <T>(read: Parser<T>): Parser<T[]> =>
  (value, name) =>
    list(read)(Object.values(value ?? {}), name)

/**
 * Lets a value through unchecked, so whoever uses such a field has to test it, as changeFiles does
 * with upload.
 */
const any: Parser<unknown> = (value) => value

/** Other services read names without regard to case; the grids' names for a table are not interchangeable. */
function exact<Fields extends Parameters<typeof object>[0]>(fields: Fields, request: Nested) {
  // This comes before the tolerant reading of names, so tablename sent to the reading service,
  // which expects tableName, is refused and not quietly accepted.
  const stranger = Object.keys(request).find((name) => !(name in fields))
  return stranger ? refuse(`请求不应有字段 ${stranger}`) : object(fields)(request, '请求')
}

const view = {
  draw: id,
  columns: listed(object({ data: text, name: text, searchable: flag, orderable: flag })),
  order: listed(object({ column: id, dir: text })),
  start: id,
  length: id,
  search: object({ value: text, regex: flag }),
}

/** The rows as a grid requested them: searched, sorted and paged. */
function viewed(
  all: Row[],
  { draw, columns, order, start, length, search }: ReturnType<ReturnType<typeof object<typeof view>>>,
) {
  // A fresh set of tables for this one request lends its sorting to rows that are already
  // filtered, without adding anything to the firm's own tables.
  const sorter = new Tables()
  // A row is found if one of the requested columns contains the text, with regard to case. Null
  // and absent cells count as empty text, so an empty search finds them too.
  const isFound = (row: Row) => columns.some(({ data }) => String(row[data] ?? '').includes(search.value))
  sorter.rows('rows').push(...all.filter(isFound))
  // The grid names a sort column by its position in columns, which is translated into the field
  // name here.
  const orders = order.map(({ column, dir }) => ({
    OrderColName: columns[column]?.data ?? '',
    ASC: dir === 'asc',
  }))
  const found = sorter.select('rows', [], orders)
  // A negative length asks for everything from start on. With start 20 and length 10 the rows at
  // 20 to 29 are returned.
  const data = found.slice(start, length < 0 ? undefined : start + length)
  return { draw, recordsTotal: all.length, recordsFiltered: found.length, data }
}

function read(request: Nested, { tables }: Firm) {
  const asked = exact(
    { ...view, tableName: text, SQLQueryFields: listed(object({ FieldName: text, Value: text })) },
    request,
  )
  // The conditions narrow the rows before viewed counts them, so recordsTotal is the number of
  // rows that meet them and not the size of the table.
  const conditions = asked.SQLQueryFields.map(({ FieldName, Value }) => ({ FieldName, OP: '=', Value }))
  return viewed(tables.select(asked.tableName, conditions), asked)
}

/**
 * Cells are stored as text: 5 becomes '5' and an array its JSON. Null stays null, since String
 * would turn it into the word.
 */
const cell = (value: unknown) =>
  value === null ? null : Array.isArray(value) ? JSON.stringify(value) : String(value)

function write(request: Nested, { tables }: Firm) {
  const { action, tablename, buzjson, forgKeyName, forgKeyVle, additionFields } = exact(
    {
      action: text,
      data: any,
      tablename: text,
      buzjson: text,
      notSaveUserInfo: flag,
      forgKeyName: text,
      forgKeyVle: id,
      additionFields: listed(object({ fieldName: text, fieldValue: text })),
    },
    request,
  )
  // The parent's table is named by its key without the final _id. The parent is looked up before
  // the first row is touched.
  tables.get(forgKeyName.replace(/_id$/, ''), forgKeyName, forgKeyVle)
  const key = `${tablename}_id`
  const texts = Object.fromEntries(additionFields.map(({ fieldName, fieldValue }) => [fieldName, fieldValue]))
  // The JSON maps row keys to their changed fields. When rows are created, these keys are not
  // used, because insert works with the new table's key name.
  const data = Object.entries(parse(buzjson, 'buzjson') as Record<string, Nested>).flatMap<Row>(
    ([rowId, given]) => {
      // The additional fields are spread last, so they win over a cell of the same name.
      const values = {
        ...Object.fromEntries(Object.entries(given).map(([name, value]) => [name, cell(value)])),
        ...texts,
      }
      // The parent's key comes after the other values, so the given cells cannot attach the row to
      // a different parent.
      if (action === 'create') return tables.insert(tablename, key, { ...values, [forgKeyName]: forgKeyVle })
      const row = tables.get(tablename, key, rowId)
      if (action === 'edit') return Object.assign(row, values)
      if (action !== 'remove') refuse(`没有操作 ${action}`)
      tables.remove(tablename, key, rowId)
      return []
    },
  )
  return { data }
}

const owner = { form_id: text, form_type: text }

function listFiles(request: Nested, { files }: Firm) {
  const asked = exact({ ...view, ...owner }, request)
  // The date is repeated as createtime, so that the grid can sort and show it under this name.
  const rows = files
    .of(asked.form_id, asked.form_type)
    .map((file) => Object.assign(fileRow(file), { createtime: file.make_date }))
  // Of files uploaded within the same second, the later one sorts as newer.
  return viewed(rows.toReversed(), asked)
}

function changeFiles(request: Nested, { files }: Firm) {
  const { action, data, upload, form_id, form_type, file_clienttype } = exact(
    {
      action: text,
      data: any,
      uploadField: optional(text),
      upload: any,
      buzjson: text,
      ...owner,
      file_clienttype: id,
      thumbnail: flag,
    },
    request,
  )
  if (action === 'remove') {
    // The keys of data are the file numbers; their values are not read. Without data nothing is
    // removed.
    for (const fileId of Object.keys(data ?? {})) files.remove(Number(fileId))
    return { data: [] }
  }
  // Unknown actions end here too, with the same message as an upload that is plain text instead of
  // a file.
  if (action !== 'upload' || !(upload instanceof File)) return refuse('upload 应为文件')
  return { upload: { id: files.keep(upload, upload.name, { form_id, form_type, file_clienttype }).file_id } }
}

export function gridRoutes(firm: Firm): Hono {
  const serve = (answer: (request: Nested, firm: Firm) => object) => async (context: Context) => {
    if (!firm.sessions.bearer(context.req.header('Authorization'), 'access'))
      return context.text('授权过期', 401)
    // The body is read inside the try, so a malformed form is answered like other refusals: as
    // JSON with an error and the default status 200. Other errors are thrown on to the server.
    try {
      return context.json(
        answer(nested(await context.req.formData().catch(() => refuse('请求应为表单'))), firm),
      )
    } catch (error) {
      if (error instanceof Refusal) return context.json({ error: error.message })
      throw error
    }
  }
  return new Hono()
    .post('/grid/read', serve(read))
    .post('/grid/write', serve(write))
    .post('/grid/files', serve(listFiles))
    .post('/grid/upload', serve(changeFiles))
}
