import { h, shallowRef, type ShallowRef } from 'vue'
import type { Row } from '../core/api/answers'
import { confirmRetry } from '../core/auth/entrance'
import type { PickerItem } from '../core/api/lookups'
import { unlessLost } from '../core/api/networkErrors'
import { hasValues, textOf } from '../core/utils/values'
import type { Page } from '../pages/pages'
import { choose, during } from '../platform/dialogs'
import { onScreen } from '../platform/screen'
import { assertComplete } from './assertions'
import Box from './Box.vue'
import { field, labelOf, type Control, type FieldOptions } from './field'
import type { FormState } from './formState'

type Items = readonly PickerItem[]

export interface ChoiceOptions<Sets extends string = never> extends FieldOptions<string> {
  /** The items, or a function that fetches them. A plain string is both text and value. */
  items: readonly (PickerItem | string)[] | ((formState: FormState) => Promise<Items>)
  /** The value that fetched items depend on. They are fetched once it is truthy, and again when it changes. */
  dependsOn?(formState: FormState): unknown
  /** Store the item's text instead of its value. */
  storesText?: boolean
  /** Choosing the item 请选择 clears the field. By default it changes nothing. */
  clearable?: boolean
  /** The value to highlight in the list while the field's own value matches no item. */
  preselected?(record: Row, rows: Items): unknown
  /** Maps the chosen item to the values of other fields, which are set along with this one. */
  toValues?(row: PickerItem, record: Row): Record<Sets, unknown>
  /** Values for the fields that depend on this one, set when it changes: another department has other subjects. */
  resets?(record: Row): Row
}

/** The "please choose" placeholder, which occurs both as a list item and as a stored value. */
const placeholder = '请选择'

/** What a new choice resets. A misspelled name would leave the former value beside it. */
export function resetValues(record: Row, resets: ChoiceOptions['resets']): Row {
  const values = resets?.(record) ?? {}
  assertComplete(record, Object.keys(values))
  return values
}

/** A select field for a short list. It displays the text of the item that matches the stored value. */
export function choice<Sets extends string = never>(
  label: string,
  { items, dependsOn, storesText, clearable, preselected, toValues, resets, ...options }: ChoiceOptions<Sets>,
) {
  const cache = new WeakMap<Page, Map<unknown, { entries: ShallowRef<Items>; loading: Promise<unknown> }>>()
  const dependencyOf = (formState: FormState) => (dependsOn ? dependsOn(formState) : true)

  /** The items loaded so far, cached per page and per value of `dependsOn`. */
  function listFor(formState: FormState) {
    const dependency = dependencyOf(formState)
    if (!cache.has(formState.page)) cache.set(formState.page, new Map())
    let list = cache.get(formState.page)?.get(dependency)
    if (!list) {
      const staticItems = typeof items === 'function' ? [] : items
      const entries = shallowRef<Items>(
        staticItems.map((row) => (typeof row === 'string' ? { text: row, value: row } : row)),
      )
      const load = async () =>
        typeof items === 'function' && dependency && (entries.value = await items(formState))
      list = { entries, loading: load() }
      cache.get(formState.page)?.set(dependency, list)
    }
    return list
  }

  const storedValue = (row: PickerItem) => (storesText ? row.text : row.value)
  const matches = (value: unknown) => (row: PickerItem) => String(storedValue(row)) === textOf(value)

  async function pick(control: Control): Promise<unknown> {
    const { name, field, formState } = control
    if (!dependencyOf(formState) && !(await formState.ready())) return
    // If the prefetch returned nothing, fetch again.
    await during('', () => listFor(formState).loading)
    if (!listFor(formState).entries.value.length) cache.get(formState.page)?.delete(dependencyOf(formState))
    const { entries, loading } = listFor(formState)
    const hasItems = () => loading.then(() => entries.value.length > 0)
    if ((await during('', () => unlessLost(hasItems))) === undefined) {
      const question = `没有取得${labelOf(field)}的可选项`
      return (await confirmRetry(formState.page, question)) && pick(control)
    }
    const { record } = formState
    // Items with the same value are told apart by the other fields that they set.
    const matching = entries.value.filter(matches(record[name]))
    const isSet = (row: PickerItem) => hasValues(record, toValues?.(row, record) ?? {})
    const selected =
      matching.find(isSet) ??
      matching[0] ??
      (preselected && entries.value.find(matches(preselected(record, entries.value))))
    const current = selected && entries.value.indexOf(selected)
    const chosen = await choose(entries.value, { title: labelOf(field), current })
    if (!chosen || (!clearable && chosen.text === placeholder)) return
    const value = storedValue(chosen)
    const others: Row | undefined = toValues?.(chosen, record)
    const isSame = hasValues(record, others ?? { [name]: value })
    formState.setValue(name, value, { ...(!isSame && resetValues(record, resets)), ...others })
  }

  function render(control: Control) {
    if (control.readonly) return h(Box, { control, mode: 'read' })
    // Prefetch, so that the list opens at once. Sending takes time, so it waits for the paint, unless the
    // render has to track `dependsOn`.
    if (dependsOn) listFor(control.formState)
    else if (!cache.has(control.formState.page)) void onScreen().then(() => listFor(control.formState))
    return h(Box, { control, mode: 'tapped', onClick: () => pick(control) })
  }

  function format(value: unknown, formState: FormState) {
    const text = textOf(value)
    if (!text || text === placeholder) return ''
    return storesText ? text : (listFor(formState).entries.value.find(matches(value))?.text ?? text)
  }

  return field<string, NoInfer<Sets>>(label, '', { render, format }, options)
}
