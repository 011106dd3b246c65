import { expect } from 'vitest'
import { today } from '../src/core/utils/dates'
import type { TypeName } from '../src/core/api/procedures'
import type { Phone, Sent } from './harness'

/** Builders for the requests that a test expects, with embedded JSON strings written as objects. */

interface Scene {
  it: Phone
  set: string
}

/** A value read from the demo server's tables, either before or after the user's action. */
class Deferred {
  constructor(
    readonly when: 'before' | 'after',
    readonly read: (scene: Scene) => unknown,
  ) {}
}

/** Replaces the deferred values that can be read at this point. */
export function resolved<T>(value: T, when: Deferred['when'], scene: Scene): T {
  if (value instanceof Deferred)
    return (when === 'after' || value.when === when ? value.read(scene) : value) as T
  if (Array.isArray(value)) return value.map((item: unknown) => resolved(item, when, scene)) as T
  if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, item]) => [key, resolved(item, when, scene)]),
  ) as T
}

type Where = Record<string, unknown>

const cell = (at: number, table: string, column: string, where: Where) => (scene: Scene) => {
  const wanted = Object.entries(resolved(where, 'after', scene))
  const rows = scene.it.backend.tables.rows(table)
  const value = rows.filter((row) => wanted.every(([name, value]) => row[name] === value)).at(at)?.[column]
  if (value === undefined) throw new Error(`${table} has no ${column} where ${JSON.stringify(wanted)}`)
  return value
}

/** A column of a table's newest row after the action, by default its key: `newest('oa_fee_apply')`. */
export const newest = (table: string, column = `${table}_id`, where: Where = {}) =>
  new Deferred('after', cell(-1, table, column, where))

/** A column of the first row that matches before the action: `stored('cw_period', 'cw_period_id', { period_status: 1 })`. */
export const stored = (table: string, column: string, where: Where = {}) =>
  new Deferred('before', cell(0, table, column, where))

/** A column of the employee who fills in the form, unless another is named. */
export const mine = (column: string, employee_no = 'A001') => stored('pub_employee', column, { employee_no })

/** The same value as text. */
export const asText = (value: Deferred) => new Deferred(value.when, (scene) => String(value.read(scene)))

/** Parameters in their order, with the types of `views`; a `rawType` is the same in both page sets. */
export type Parameters = Readonly<Record<string, readonly [type: TypeName, value: unknown]>>

const wf2TypeNames: Record<string, string> = { integer: 'int', text: 'varchar' }
const typeIn = (set: string, type: TypeName) =>
  typeof type === 'object' ? type.rawType : (set === 'views_wf2' && wf2TypeNames[type]) || type

const listed = (parameters: Parameters) =>
  Object.entries(parameters).map(([FieldName, [type, FieldValue]]) => ({
    FieldName,
    DBType: new Deferred('before', ({ set }) => typeIn(set, type)),
    FieldValue,
  }))

/** Any request. */
export const sentTo = (service: string, body: unknown): Sent => ({ service, body })

/** A flow is started with this record. */
export const started = (record: Where) => sentTo('flow/start', { record })

/** A flow is started with these parameters of its save function. */
export const startedWith = (parameters: Parameters) =>
  sentTo('flow/start', { parameters: listed(parameters) })

/** A procedure is called; `extra` holds the request's other properties. */
export const called = (FuncName: string, parameters: Parameters, extra: Where = {}) =>
  sentTo('function/procedure', { FuncName, FucParms: listed(parameters), ...extra })

/** A table by its name, or with its key where that isn't `<name>_id`. */
type Table = string | readonly [name: string, key: string]

function tableAndKey(table: Table) {
  const [TableName, PKFieldName] = typeof table === 'string' ? [table, `${table}_id`] : table
  return { TableName, PKFieldName }
}

/** A row is added. */
export const added = (
  table: Table,
  BuzJSON: Where,
  extra: Where = { UseOAuthInfoToSave: false, NotSaveUserInfo: true },
) => sentTo('record/add', { BuzData: [{ ...tableAndKey(table), BuzJSON }], ...extra })

/** The change of a row, by default the table's newest. */
export function change(table: Table, BuzJSON: Where, BuzPKID?: unknown) {
  const { TableName, PKFieldName } = tableAndKey(table)
  return { TableName, PKFieldName, BuzPKID: BuzPKID ?? newest(TableName, PKFieldName), BuzJSON }
}

export const updated = (...row: globalThis.Parameters<typeof change>) =>
  sentTo('record/update', change(...row))

/** An action of a legacy controller is called: `member('wcsq/addMainInfo', model)`. */
export const member = (path: string, model: Where) => sentTo(`WebAPI/api/${path}`, model)

/** The key of an unsaved record; the controllers accept both. */
export const noKey: unknown = expect.toBeOneOf([0, ''])

/** The model of a new legacy request: its header as the page fills it, and these fields. */
export const legacyModel = (fields: Where) => ({
  in_sp_id: 0,
  in_sp_man: '',
  in_sp_caption: '',
  in_arch_code: '',
  in_arch_name: '请选择',
  in_file_no: expect.stringMatching(/\d/),
  in_makeman_id: mine('employee_id'),
  in_makeman_name: mine('employee_name'),
  in_office_no: mine('dep_id'),
  in_office_code: expect.stringMatching(/./),
  in_office_name: mine('dep_name'),
  in_dep_station_id: mine('station_id'),
  in_dep_station_name: mine('station_name'),
  applyTime: today(),
  curUserStations: expect.stringMatching(/\d/),
  stationString: expect.stringMatching(/\d/),
  isNew: true,
  ...fields,
})

interface Start {
  buzjsonstring?: string
  FuncExecData?: { fucParms: unknown }[]
}

const parseBuzJson = (key: string, value: unknown): unknown =>
  key === 'BuzJSON' ? JSON.parse(String(value)) : value

/** Normalizes a request for comparison. Of a flow start, only the form's own data is kept. */
export function asReceived({ service, body }: Sent): Sent {
  const { buzjsonstring, FuncExecData } = body as Start
  if (service === 'flow/start' && FuncExecData)
    return sentTo(service, { parameters: FuncExecData[0]?.fucParms })
  if (service === 'flow/start') return started(JSON.parse(buzjsonstring ?? 'null') as Where)
  return sentTo(service, JSON.parse(JSON.stringify(body), parseBuzJson))
}

/** Whether a request changes records (allocating a key doesn't). Legacy actions can't be told by their path. */
export const isWrite = ({ service, body }: Sent) =>
  /^(flow\/start|function\/procedure|record\/(add|(batch)?(update|delete)))$/.test(service) &&
  (body as Where).FuncName !== 'getnewno'
