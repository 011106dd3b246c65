import type { Row } from '../../core/api/answers'
import type { PickerItem } from '../../core/api/lookups'
import { answerOrAlert } from '../../core/api/apiClient'
import { functionCall } from '../../core/api/procedures'
import { getSettings } from '../../core/settings'
import { xPost, type SheetUrl } from '../../core/sheets/access'
import { acceptedRows } from '../../core/api/transport'
import { textOf } from '../../core/utils/values'
import type { FormState } from '../../fields'
import { assertComplete } from '../../fields/assertions'
import type { Page } from '../../pages/pages'

/** Loads a drop-down's entries. On failure it returns none, and is called again on the next tap. */
export type Source = (formState: FormState) => Promise<PickerItem[]>

/** A column name or a getter. */
export type Binding = string | ((row: Row) => unknown)

export interface BuzQueryField {
  FieldName: string
  OP?: string
  Value: unknown
}

/** Conditions may depend on the page. */
export type Conditions = readonly BuzQueryField[] | ((formState: FormState) => readonly BuzQueryField[])

export const conditionsOf = (conditions: Conditions | undefined, formState: FormState) =>
  typeof conditions === 'function' ? conditions(formState) : conditions

function bound(row: Row, binding: Binding) {
  if (typeof binding === 'function') return textOf(binding(row))
  // A misspelled column would store an empty value beside its text.
  if (import.meta.env.DEV) assertComplete(row, [binding])
  return textOf(row[binding])
}

export const entriesOf = (rows: readonly Row[], text: Binding, value: Binding): PickerItem[] =>
  rows.map((row) => ({ text: bound(row, text), value: bound(row, value) }))

/** Fetches rows. A server error is shown with the prefix `before`, or not at all if that is false. */
export async function rowsAt(url: SheetUrl, request: unknown, before: string | false = '') {
  const outcome = await xPost(url, request)
  if (before !== false) await answerOrAlert(outcome, { before })
  return acceptedRows(outcome)
}

/** Caches a non-empty result for the life of the page. */
export function perPage<T, On extends { page: Page } = FormState>(load: (on: On) => Promise<T[]>) {
  const cache = new WeakMap<Page, Promise<T[]>>()
  return async (on: On) => {
    const pending = cache.get(on.page) ?? load(on)
    cache.set(on.page, pending)
    const found = await pending
    if (!found.length) cache.delete(on.page)
    return found
  }
}

export const functionEntries = (url: SheetUrl, name: string, text: Binding, value: Binding) => async () =>
  entriesOf(await rowsAt(url, functionCall(name, [])), text, value)

/** The first entry of a drop-down that narrows a search. */
export const withAll = (entries: PickerItem[]) => [{ text: '全部', value: '' }, ...entries]
const withAllIfAny = (entries: PickerItem[]) => (entries.length ? withAll(entries) : [])

/** The placeholder entry; choosing it clears the value. */
export const placeholder = { text: '请选择', value: '' }

/** A list that failed to load stays empty, so that it is requested again. */
export const withPlaceholder =
  (source: Source): Source =>
  async (formState) => {
    const entries = await source(formState)
    return entries.length ? [placeholder, ...entries] : []
  }

const hasText = ({ text }: PickerItem) => text !== ''

export const dictionaryEntries = (rows: readonly Row[], nameAsValue = false) =>
  entriesOf(rows, 'class_name', nameAsValue ? 'class_name' : 'class_id')

export const dictionary = async (class_kind: string, before: string | false, nameAsValue = false) =>
  dictionaryEntries(await rowsAt('bb_getdicbykind_url', { class_kind }, before), nameAsValue)

export const employees = (before = 'qel_select2_employee加载数据错误,') =>
  rowsAt('getallempnames_url', { StationName: '外部联系人', OP: '<>', MoreInfo: true }, before)

export const qel_select2 = (
  tablename: string,
  conditions: Conditions,
  display: Binding,
  value: Binding,
  OrderFields?: Row[],
) =>
  withPlaceholder(async (formState) => {
    const request = { tablename, SQLQueryFields: conditionsOf(conditions, formState), OrderFields }
    return entriesOf(
      await rowsAt('listquery_url', request, 'qel_createCoreUISelect2加载数据错误,'),
      display,
      value,
    )
  })

export const create_cuiselect_listquery = ({ display, value, ...query }: TableQuery) =>
  withPlaceholder(async () => entriesOf(await rowsAt('listquery_url', query), display, value).filter(hasText))

interface TableQuery {
  tablename: string
  SQLQueryFields?: readonly BuzQueryField[]
  display: string
  value: string
}

export const qel_select2_singleField =
  (tablename: string, SQLQueryFields: readonly BuzQueryField[], field: string): Source =>
  async () => {
    const request = { tablename, SQLQueryFields, DistinctSelectFieldName: field }
    const rows = await rowsAt('distinctquery_url', request, 'qel_select2_singleField加载数据错误,')
    return withAllIfAny(entriesOf(rows, field, field).filter(hasText))
  }

export const CreateDicDLL =
  (kind: string): Source =>
  async () =>
    withAll(await dictionary(kind, false))

export const CreateDicDLLWithChangeByCKParm =
  (query: Row): Source =>
  async () =>
    withAllIfAny(dictionaryEntries(await rowsAt('bb_getdic_querybyparm_url', query, false), true))

export const qel_select2_dic = (kind: string, nameAsValue = false) =>
  withPlaceholder(() => dictionary(kind, 'qel_createDicDLL加载数据错误,', nameAsValue))

export const qel_select2_employee_multiple: Source = async () =>
  withAll(
    entriesOf(
      await employees(),
      (row) => `${textOf(row.employee_name)}(${textOf(row.station_name)})`,
      'station_id',
    ),
  )

export const qel_select2_employee_return_empid = withPlaceholder(async () =>
  entriesOf(await employees(), 'employee_name', 'employee_id'),
)

export const CreateHoursCtr: Source = async () =>
  getSettings()
    .jqviews.time_select_data.split(' ')
    .map((time) => ({ text: time, value: time }))

/** The filter options that a grid response offers for a field. */
export const datatable_search_select_init = (field: string, panes?: { options?: Record<string, Row[]> }) =>
  panes?.options ? withAll(entriesOf(panes.options[field] ?? [], 'label', 'value')) : []
