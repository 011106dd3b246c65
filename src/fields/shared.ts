import type { Row } from '../core/api/answers'
import { legacyProducts } from '../core/legacy/lookups'
import { fetchLookup } from '../core/api/lookups'
import { commonOpeners, newcommonOpeners, type Opener } from '../core/navigation/pickerOpeners'
import { choice, type ChoiceOptions } from './choice'
import { hiddenKey, type Field } from './field'
import type { FormState } from './formState'
import { picker, type PickerFieldOptions, type PickerConfig } from './picker'

/** The choices that many forms share. Each gives the field that is seen together with those that keep its keys. */

/** Fields by the columns of the chosen row that they take; the first is the one that is seen. */
type ColumnMap<Name extends string> = Record<Name, string>
type MappedFields<Name extends string> = Record<Name, Field<string | number, never>>

function withKeys<Name extends string>(names: ColumnMap<Name>, seen: Field, initial: string | number = '') {
  const fields = Object.keys(names).map((name, at) => [
    name,
    at ? hiddenKey(/id\d*$/.test(name) ? initial : '') : seen,
  ])
  return Object.fromEntries(fields) as MappedFields<Name>
}

const taken = (names: ColumnMap<string>, value: (column: string) => unknown): Row =>
  Object.fromEntries(Object.entries(names).map(([name, column]) => [name, value(column) ?? '']))

interface SharedOptions extends PickerFieldOptions {
  /** Whether the picker is that of the first generation. */
  legacy?: boolean
  /** What the keys are before anything is chosen. */
  noKey?: string | number
  /** The name by which the picker knows the choice, where it isn't that of its control. */
  selectnum?: string
}

const openers = (legacy?: boolean) => (legacy ? commonOpeners : newcommonOpeners)

/** Whether the record is a request of the first generation. */
const isLegacy = ({ owner }: FormState) => 'in_sp_id' in owner

/** The applicant's post, as each generation names it. */
const postOf = ({ owner }: FormState) =>
  owner.employeeStationID ?? (owner.stationString || owner.curUserStations)

/** A row of any picker: `pickedRow('部门', { dep_name: 'dep_name', dep_id: 'dep_id' }, { opener, asks })`. */
export function rowPicker<Name extends string, const O extends Opener>(
  label: string,
  names: ColumnMap<Name>,
  picking: Omit<PickerConfig<O>, 'toValues'>,
  { noKey, ...options }: PickerFieldOptions & Pick<SharedOptions, 'noKey'> = {},
) {
  const seen = picker(
    label,
    { ...picking, toValues: ([row]) => taken(names, (column) => row[column]) },
    options,
  )
  return withKeys(names, seen, noKey)
}

/** A terminal of the applicant's post: `terminal('终端', { client_name: 'unit_name', client_id: 'unit_id' })`. */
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

/** A colleague by his post: `employee('协访对象', { post_name: 'dep_station_memo', post_id: 'dep_station_id' })`. */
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

/** A person found by his name: `person('费用归属人', { owner_name: 'employee_name', owner_id: 'employee_id' })`. */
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
export function department<Name extends string>(
  label: string,
  names: Record<Name, 'dep_name' | 'dep_id'>,
  { noKey, selectnum, ...options }: Omit<SharedOptions, 'legacy'> = {},
) {
  const seen = picker(
    label,
    {
      opener: newcommonOpeners.openmDept,
      args: () => [undefined, selectnum, false],
      toValues: ([row]) => taken(names, (column) => row[column]),
    },
    { control: 'seldep', ...options },
  )
  return withKeys(names, seen, noKey)
}

/** A period of the work plans or assessments: `workPeriod('计划周期', { period_name: 'period_name', plan_lx: 'period_lx' })`. */
export function workPeriod<Name extends string>(
  label: string,
  names: Record<Name, 'period_name' | 'period_id' | 'period_lx'>,
  {
    noKey,
    opener = 'openCurPeriodInfo',
    ...options
  }: PickerFieldOptions &
    Pick<SharedOptions, 'noKey'> & {
      opener?: 'openCurPeriodInfo' | 'openCurPeriodInfo1' | 'openkhPeriodInfo' | 'openmbzdPeriodInfo'
    } = {},
) {
  const seen = picker(
    label,
    {
      opener: newcommonOpeners[opener],
      args: () => ['period_xzbtn'],
      toValues: ([row]) => taken(names, (column) => row[column]),
    },
    { control: 'period_xz', ...options },
  )
  return withKeys(names, seen, noKey)
}

/** Several products that are promoted, each column joined by commas: `products('产品', { cp_names: 'cp_jc', cp_ids: 'cp_id' })`. */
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
  const seen = picker(
    label,
    {
      opener,
      args: () => [selectnum ?? options.control, multi],
      toValues: (rows) => taken(names, (column) => rows.map((row) => row[column]).join(',')),
    },
    options,
  )
  return withKeys(names, seen, noKey)
}

/**
 * One product of the applicant's post, of whose columns `cp_jc`, `cp_id`, `cp_gg` and `bz_dw` can be taken.
 * A request of the first generation offers those of the user's posts, from its own server.
 */
export function product<Name extends string>(
  label: string,
  names: Record<Name, 'cp_jc' | 'cp_id' | 'cp_gg' | 'bz_dw'>,
  { noKey = 0, ...options }: Partial<ChoiceOptions> & Pick<SharedOptions, 'noKey'> = {},
) {
  const key = Object.keys(names).find((name) => names[name as Name] === 'cp_id') ?? ''
  const seen = choice(label, {
    items: (formState) =>
      isLegacy(formState) ? legacyProducts() : fetchLookup(formState.api, 'GetCP', postOf(formState)),
    dependsOn: (formState) => isLegacy(formState) || postOf(formState),
    storesText: true,
    // A preset or stored product can have another name than it has in the list.
    preselected: (record, rows) =>
      rows.find(({ value }) => String(value).startsWith(`${record[key]}|`))?.text,
    ...options,
    toValues({ text: cp_jc, value }) {
      const [cp_id, cp_gg, bz_dw] = String(value).split('|')
      return taken(names, (column) => (({ cp_jc, cp_id, cp_gg, bz_dw }) as Row)[column])
    },
  })
  return withKeys(names, seen, noKey)
}

/** The text of a row of a documented lookup list, such as a leave type or a period. */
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
      toValues: (row) => taken(names, (column) => row[column as 'text' | 'value']),
    }),
    noKey,
  )
