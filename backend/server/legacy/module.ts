import { timeText } from '../dates'
import { authorship } from '../people'
import { refuse } from '../responses'
import { id, object, row } from '../schema'
import { same, type Row, type Tables, type Value } from '../tables'
import type { StepDefinition } from '../workflow/versions'
import { writeLog } from './auditLog'
import type { LegacyCall } from './call'

/** One action of a module's controller; its result travels as `executedModel`. */
export type Action = (body: unknown, call: LegacyCall, module: Module) => unknown

/** A list of rows under a record. */
export interface RowList {
  table: string
  key: string
  /** The column with the key of the record. */
  parent: string
}

export interface Module {
  /** The controller's name in the address; forms may share one. */
  controller: string
  title: string
  appTID: string
  table: string
  /** What the table and the page's `dataModel` call the record's key. */
  key: string
  actions: Record<string, Action>
  /** Tells its records from those of other modules in the same table, with which it may then share actions too. */
  owns?: (record: Row) => boolean
  /** Its approval chain, if not the usual one. */
  approvalChain?: StepDefinition[][]
  /** Called when the record is first submitted. */
  onStart?: (record: Row, tables: Tables) => void
  /** The lists that are loaded with the record, by their names in the page model. */
  rows?: Record<string, RowList>
}

/** The header that every request carries in its `dataModel`. */
const header = [
  'in_sp_id',
  'in_sp_caption',
  'in_sp_man',
  'in_arch_code',
  'in_arch_name',
  'in_file_no',
  'in_makeman_id',
  'in_makeman_name',
  'in_office_no',
  'in_office_code',
  'in_office_name',
  'in_dep_station_id',
  'in_dep_station_name',
  'applyTime',
]

/** Fields that pages send but the server decides. */
const serverOwned = new Set([
  'isNew',
  'buzPKID',
  'in_sp_id',
  'employee_id',
  'employee_stationid',
  'make_date',
  'approvestatus',
])

function readDataModel(body: unknown, { key }: Module) {
  const dataModel = row(body, 'dataModel')
  const missing = [...header, key].find((name) => !(name in dataModel))
  if (missing) refuse(`dataModel 缺少 ${missing}`)
  const contents = Object.entries(dataModel).filter(([name]) => name !== key && !serverOwned.has(name))
  return { key: id(dataModel[key], key), contents: Object.fromEntries(contents) }
}

/** The record that a page means; one that was never saved has no key yet. */
export function recordOf({ tables }: LegacyCall, { table, key }: Module, value: Value | undefined): Row {
  return Number(value) ? tables.get(table, key, value) : refuse('请先保存基本信息！')
}

function logSave(record: Row, action: string, call: LegacyCall, { appTID, key }: Module) {
  const { [key]: buzPKID = null, in_sp_id = null } = record
  writeLog(call, appTID, buzPKID, action)
  return { [key]: buzPKID, buzPKID, in_sp_id }
}

export function add(body: unknown, call: LegacyCall, module: Module) {
  const { key, contents } = readDataModel(body, module)
  if (key) refuse(`${module.title}已经保存，不能再次新增`)
  const record = call.tables.insert(module.table, module.key, {
    ...contents,
    ...authorship(call.user),
    make_date: timeText(new Date()),
    in_sp_id: call.tables.nextKey('in_sp_id'),
  })
  return logSave(record, '新增', call, module)
}

export const update: Action = (body, call, module) => {
  const { key, contents } = readDataModel(body, module)
  return logSave(Object.assign(recordOf(call, module, key), contents), '修改', call, module)
}

export const rowsOf = (tables: Tables, { table, parent }: RowList, key: Value = null): Row[] =>
  tables.rows(table).filter((row) => same(row[parent] ?? null, String(key)))

export const load: Action = (body, call, module) => {
  const { [module.key]: key } = object({ [module.key]: id })(body, '请求')
  const record = recordOf(call, module, key)
  const lists = Object.entries(module.rows ?? {}).map(([name, list]) => [
    name,
    rowsOf(call.tables, list, key),
  ])
  return { ...record, buzPKID: key, ...Object.fromEntries(lists) }
}

export const listRows =
  (list: RowList): Action =>
  (body, call, module) => {
    const given = object({ [list.parent]: id })(body, '请求')
    return rowsOf(call.tables, list, recordOf(call, module, given[list.parent])[module.key])
  }

export const addRow =
  ({ table, key, parent }: RowList): Action =>
  (body, call, module) => {
    const values = row(body, '明细')
    recordOf(call, module, values[parent])
    return { [key]: call.tables.insert(table, key, values)[key] }
  }

export const updateRow =
  ({ table, key, parent }: RowList): Action =>
  (body, { tables }) => {
    const values = row(body, '明细')
    const stored = tables.get(table, key, values[key])
    Object.assign(stored, values, { [key]: stored[key], [parent]: stored[parent] })
  }

export const removeRow =
  ({ table, key, parent }: RowList): Action =>
  (body, { tables }) => {
    const given = object({ [key]: id, [parent]: id })(body, '请求')
    const stored = tables.get(table, key, given[key])
    if (!same(stored[parent] ?? null, given[parent] ?? '')) refuse('明细不属于此申请')
    tables.remove(table, key, Number(given[key]))
  }

/** For the pages that name the row alone. */
export const removeRowByKey =
  ({ table, key }: RowList): Action =>
  (body, { tables }) => {
    const stored = tables.get(table, key, object({ [key]: id })(body, '请求')[key])
    tables.remove(table, key, Number(stored[key]))
  }
