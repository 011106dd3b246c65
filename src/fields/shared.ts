import type { Row } from '../core/api/answers'
import { legacyProducts } from '../core/legacy/lookups'
import { fetchLookup } from '../core/api/lookups'
import { commonOpeners, newcommonOpeners, type Opener } from '../core/navigation/pickerOpeners'
import { choice, type ChoiceOptions } from './choice'
import { hiddenKey, type Field } from './field'
import type { FormState } from './formState'
import { picker, type PickerFieldOptions, type PickerConfig } from './picker'

/**
 * Pickers and choices that many forms share. Each returns the visible field together with its hidden key
 * fields.
 */

/** Maps field names to columns of the chosen row. The first field is the visible one. */
type ColumnMap<Name extends string> = Record<Name, string>
type MappedFields<Name extends string> = Record<Name, Field<string | number, never>>

function withKeys<Name extends string>(
  names: ColumnMap<Name>,
  visibleField: Field,
  initial: string | number = '',
) {
  const fields = Object.keys(names).map((name, index) => [
    name,
    index ? hiddenKey(/id\d*$/.test(name) ? initial : '') : visibleField,
  ])
  return Object.fromEntries(fields) as MappedFields<Name>
}

const mapColumns = (names: ColumnMap<string>, value: (column: string) => unknown): Row =>
  Object.fromEntries(Object.entries(names).map(([name, column]) => [name, value(column) ?? '']))

interface SharedOptions extends PickerFieldOptions {
  /** Use the legacy picker. */
  legacy?: boolean
  /** The value of the hidden id fields before anything is chosen. */
  noKey?: string | number
  /** The `selectnum` argument of the picker, which identifies the calling field. Usually defaults to `control`. */
  selectnum?: string
}

const openers = (legacy?: boolean) => (legacy ? commonOpeners : newcommonOpeners)

/** Whether the record is a legacy request. */
const isLegacy = ({ owner }: FormState) => 'in_sp_id' in owner

/** The applicant's post, which legacy requests store under other names. */
const postOf = ({ owner }: FormState) =>
  owner.employeeStationID ?? (owner.stationString || owner.curUserStations)

/** A row from any picker: `rowPicker('部门', { dep_name: 'dep_name', dep_id: 'dep_id' }, { opener, args })`. */
export function rowPicker<Name extends string, const O extends Opener>(
  label: string,
  names: ColumnMap<Name>,
  config: Omit<PickerConfig<O>, 'toValues'>,
  { noKey, ...options }: PickerFieldOptions & Pick<SharedOptions, 'noKey'> = {},
) {
  const visibleField = picker(
    label,
    { ...config, toValues: ([row]) => mapColumns(names, (column) => row[column]) },
    options,
  )
  return withKeys(names, visibleField, noKey)
}

/**
 * A terminal (an outlet such as a pharmacy or hospital) served by the applicant's post:
 * `terminal('终端', { client_name: 'unit_name', client_id: 'unit_id' })`.
 */
export function terminal<Name extends string>(
  label: string,
  names: ColumnMap<Name>,
  {
    legacy,
    selectnum,
    opener = 'openmCtr008',
    post = postOf,
    ...options
  }: SharedOptions & {
    opener?: 'openmCtr008' | 'openmCtr018' | 'openmCtr048'
    post?(formState: FormState): unknown
  } = {},
) {
  const key = Object.keys(names).find((name) => names[name as Name] === 'unit_id') ?? ''
  return rowPicker(
    label,
    names,
    {
      opener: openers(legacy)[opener] as (typeof newcommonOpeners)['openmCtr048'],
      args: (record, formState) => [
        selectnum ?? options.control,
        0,
        post(formState),
        opener === 'openmCtr048' ? record[key] : undefined,
      ],
    },
    options,
  )
}

/** A colleague, by post: `employee('协访对象', { post_name: 'dep_station_memo', post_id: 'dep_station_id' })`. */
export const employee = <Name extends string>(
  label: string,
  names: Record<Name, 'dep_station_memo' | 'dep_station_id'>,
  { legacy, selectnum, ...options }: SharedOptions = {},
) =>
  rowPicker(
    label,
    names,
    { opener: openers(legacy).openmCtr004, args: () => [selectnum ?? options.control] },
    options,
  )

/** A person, by name: `person('费用归属人', { owner_name: 'employee_name', owner_id: 'employee_id' })`. */
export const person = <Name extends string>(
  label: string,
  names: ColumnMap<Name>,
  {
    legacy,
    selectnum,
    opener = openers(legacy).Queryemployee,
    ...options
  }: SharedOptions & { opener?: Opener } = {},
) => rowPicker(label, names, { opener, args: () => [selectnum ?? options.control] }, options)

/** One department: `department('部门', { suggest_dep_name: 'dep_name', suggest_dep_id: 'dep_id' })`. */
export const department = <Name extends string>(
  label: string,
  names: Record<Name, 'dep_name' | 'dep_id'>,
  { selectnum, ...options }: Omit<SharedOptions, 'legacy'> = {},
) =>
  rowPicker(
    label,
    names,
    { opener: newcommonOpeners.openmDept, args: () => [undefined, selectnum, false] },
    { control: 'seldep', ...options },
  )

/** A period of the work plans or assessments: `workPeriod('计划周期', { period_name: 'period_name', plan_lx: 'period_lx' })`. */
export const workPeriod = <Name extends string>(
  label: string,
  names: Record<Name, 'period_name' | 'period_id' | 'period_lx'>,
  {
    opener = 'openCurPeriodInfo',
    ...options
  }: PickerFieldOptions &
    Pick<SharedOptions, 'noKey'> & {
      opener?: 'openCurPeriodInfo' | 'openCurPeriodInfo1' | 'openkhPeriodInfo' | 'openmbzdPeriodInfo'
    } = {},
) =>
  rowPicker(
    label,
    names,
    { opener: newcommonOpeners[opener], args: () => ['period_xzbtn'] },
    { control: 'period_xz', ...options },
  )

/**
 * Several promoted products, each column joined by commas: `products('产品', { cp_names: 'cp_jc', cp_ids:
 * 'cp_id' })`.
 */
export function products<Name extends string>(
  label: string,
  names: ColumnMap<Name>,
  {
    legacy,
    noKey,
    selectnum,
    opener = openers(legacy).opentgcpxz,
    multi = 1,
    ...options
  }: SharedOptions & { opener?: Opener; multi?: 0 | 1 } = {},
) {
  const visibleField = picker(
    label,
    {
      opener,
      args: () => [selectnum ?? options.control, multi],
      multiple: multi === 1,
      toValues: (rows) => mapColumns(names, (column) => rows.map((row) => row[column]).join(',')),
    },
    options,
  )
  return withKeys(names, visibleField, noKey)
}

/**
 * One product of the applicant's post: `cp_jc` is its short name, `cp_gg` its specification, `bz_dw` its
 * unit.
 * A legacy request lists the products of the user's posts instead, from the legacy server.
 */
export function product<Name extends string>(
  label: string,
  names: Record<Name, 'cp_jc' | 'cp_id' | 'cp_gg' | 'bz_dw'>,
  { noKey = 0, ...options }: Partial<ChoiceOptions> & Pick<SharedOptions, 'noKey'> = {},
) {
  const key = Object.keys(names).find((name) => names[name as Name] === 'cp_id') ?? ''
  const visibleField = choice(label, {
    items: (formState) =>
      isLegacy(formState) ? legacyProducts() : fetchLookup(formState.api, 'GetCP', postOf(formState)),
    dependsOn: (formState) => isLegacy(formState) || postOf(formState),
    storesText: true,
    // Match by id: a preset or stored product may have another name than in the list.
    preselected: (record, rows) =>
      rows.find(({ value }) => String(value).startsWith(`${record[key]}|`))?.text,
    ...options,
    toValues({ text: cp_jc, value }) {
      const [cp_id, cp_gg, bz_dw] = String(value).split('|')
      return mapColumns(names, (column) => (({ cp_jc, cp_id, cp_gg, bz_dw }) as Row)[column])
    },
  })
  return withKeys(names, visibleField, noKey)
}

/** A choice from one of the server's lookup lists, such as leave types. It stores the item's text. */
export const lookup = <Sets extends string = never>(
  label: string,
  list: Parameters<typeof fetchLookup>[1],
  options: Omit<ChoiceOptions<Sets>, 'items'> = {},
) => choice<Sets>(label, { items: ({ api }) => fetchLookup(api, list), storesText: true, ...options })

/** A period of a lookup list: `period('财务周期', 'GetCWZQ', { cw_period_name: 'text', cw_period_id: 'value' })`. */
export const period = <Name extends string>(
  label: string,
  list: 'GetZQ' | 'GetCWZQ' | 'GetYHZQ',
  names: Record<Name, 'text' | 'value'>,
  { noKey, ...options }: Omit<ChoiceOptions, 'items'> & Pick<SharedOptions, 'noKey'> = {},
) =>
  withKeys(
    names,
    lookup(label, list, {
      ...options,
      toValues: (row) => mapColumns(names, (column) => row[column as 'text' | 'value']),
    }),
    noKey,
  )
