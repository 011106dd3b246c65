import { h, shallowRef, type ShallowRef } from 'vue'
import type { Row } from '../core/api/answers'
import { afterLogin } from '../core/auth/entrance'
import type { PickerItem } from '../core/api/lookups'
import { isSameValue, textOf } from '../core/utils/values'
import { stack, type Page } from '../pages/pages'
import { choose, confirm, during } from '../platform/dialogs'
import Box from './Box.vue'
import { field, labelOf, type Control, type FieldOptions } from './field'
import type { FormState } from './formState'

type Items = readonly PickerItem[]

export interface ChoiceOptions<Sets extends string = never> extends FieldOptions<string> {
  /** The rows: texts that are their own values, or a question to the server. */
  items: readonly (PickerItem | string)[] | ((formState: FormState) => Promise<Items>)
  /** What the server's rows depend on. They are asked for once it is known, and again when it changes. */
  dependsOn?(formState: FormState): unknown
  /** Whether the field keeps the row's text in place of its value. */
  storesText?: boolean
  /** Whether the row 请选择 takes the choice back; otherwise choosing it changes nothing. */
  clearable?: boolean
  /** The value whose row is marked while the field holds none of the list's. */
  preselected?(record: Row, rows: Items): unknown
  /** Other fields that a chosen row sets. */
  toValues?(row: PickerItem, record: Row): Record<Sets, unknown>
}

/** What stands in a list or a record in place of a choice. */
const none = '请选择'

/** A value that is chosen from a short list. A stored value reads as the text of its row. */
export function choice<Sets extends string = never>(
  label: string,
  { items, dependsOn, storesText, clearable, preselected, toValues, ...options }: ChoiceOptions<Sets>,
) {
  const asked = new WeakMap<Page, Map<unknown, { entries: ShallowRef<Items>; coming: Promise<unknown> }>>()
  const aboutOf = (formState: FormState) => (dependsOn ? dependsOn(formState) : true)

  /** The rows as far as they are known; the controls on one page that depend on the same share them. */
  function listFor(formState: FormState) {
    const about = aboutOf(formState)
    if (!asked.has(formState.page)) asked.set(formState.page, new Map())
    let list = asked.get(formState.page)?.get(about)
    if (!list) {
      const given = typeof items === 'function' ? [] : items
      const entries = shallowRef<Items>(
        given.map((row) => (typeof row === 'string' ? { text: row, value: row } : row)),
      )
      const ask = async () => typeof items === 'function' && about && (entries.value = await items(formState))
      list = { entries, coming: ask() }
      asked.get(formState.page)?.set(about, list)
    }
    return list
  }

  const kept = (row: PickerItem) => (storesText ? row.text : row.value)
  const isAt = (value: unknown) => (row: PickerItem) => String(kept(row)) === textOf(value)

  async function pick(control: Control): Promise<unknown> {
    const { name, field, formState } = control
    if (!aboutOf(formState) && !(await formState.ready())) return
    // A list that did not come is asked for again.
    await during('', () => listFor(formState).coming)
    if (!listFor(formState).entries.value.length) asked.get(formState.page)?.delete(aboutOf(formState))
    const { entries, coming } = listFor(formState)
    await during('', () => coming)
    if (!entries.value.length && aboutOf(formState)) {
      await afterLogin()
      const isOpen = stack.includes(formState.page)
      return isOpen && (await confirm(`没有取得${labelOf(field)}的可选项`, '重试', '取消')) && pick(control)
    }
    const { record } = formState
    // Rows that read the same are told apart by what else they set.
    const named = entries.value.filter(isAt(record[name]))
    const isSet = (row: PickerItem) =>
      Object.entries(toValues?.(row, record) ?? {}).every(([other, value]) =>
        isSameValue(record[other], value),
      )
    const marked =
      named.find(isSet) ??
      named[0] ??
      (preselected && entries.value.find(isAt(preselected(record, entries.value))))
    const current = marked && entries.value.indexOf(marked)
    const chosen = await choose(entries.value, { title: labelOf(field), current })
    if (chosen && (clearable || chosen.text !== none))
      formState.setValue(name, kept(chosen), toValues?.(chosen, record))
  }

  function draw(control: Control) {
    if (control.readonly) return h(Box, { control, mode: 'read' })
    // The list is there when the user wants it.
    listFor(control.formState)
    return h(Box, { control, mode: 'tapped', onClick: () => pick(control) })
  }

  function reads(value: unknown, formState: FormState) {
    const text = textOf(value)
    if (!text || text === none) return ''
    return storesText ? text : (listFor(formState).entries.value.find(isAt(value))?.text ?? text)
  }

  return field<string, NoInfer<Sets>>(label, '', { render: draw, format: reads }, options)
}
