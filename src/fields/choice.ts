import { h, shallowRef, type ShallowRef } from 'vue'
import type { Row } from '../core/answers'
import { afterLogin } from '../core/entrance'
import type { PickerItem } from '../core/lookups'
import { alike, textOf } from '../core/values'
import { stack, type Page } from '../pages/pages'
import { choose, confirm, during } from '../platform/dialogs'
import Box from './Box.vue'
import { field, wordOf, type Control, type FieldOptions } from './field'
import type { Filling } from './filling'

type Items = readonly PickerItem[]

export interface ChoiceOptions<Sets extends string = never> extends FieldOptions<string> {
  /** The rows: texts that are their own values, or a question to the server. */
  rows: readonly (PickerItem | string)[] | ((filling: Filling) => Promise<Items>)
  /** What the server's rows depend on. They are asked for once it is known, and again when it changes. */
  by?(filling: Filling): unknown
  /** Whether the field keeps the row's text in place of its value. */
  keepsText?: boolean
  /** Whether the row 请选择 takes the choice back; otherwise choosing it changes nothing. */
  clearable?: boolean
  /** The value whose row is marked while the field holds none of the list's. */
  preselected?(record: Row, rows: Items): unknown
  /** Other fields that a chosen row sets. */
  sets?(row: PickerItem, record: Row): Record<Sets, unknown>
}

/** What stands in a list or a record in place of a choice. */
const none = '请选择'

/** A value that is chosen from a short list. A stored value reads as the text of its row. */
export function choice<Sets extends string = never>(
  label: string,
  { rows, by, keepsText, clearable, preselected, sets, ...options }: ChoiceOptions<Sets>,
) {
  const asked = new WeakMap<Page, Map<unknown, { items: ShallowRef<Items>; coming: Promise<unknown> }>>()
  const aboutOf = (filling: Filling) => (by ? by(filling) : true)

  /** The rows as far as they are known; the controls on one page that depend on the same share them. */
  function listFor(filling: Filling) {
    const about = aboutOf(filling)
    if (!asked.has(filling.page)) asked.set(filling.page, new Map())
    let list = asked.get(filling.page)?.get(about)
    if (!list) {
      const given = typeof rows === 'function' ? [] : rows
      const items = shallowRef<Items>(
        given.map((row) => (typeof row === 'string' ? { text: row, value: row } : row)),
      )
      const ask = async () => typeof rows === 'function' && about && (items.value = await rows(filling))
      list = { items, coming: ask() }
      asked.get(filling.page)?.set(about, list)
    }
    return list
  }

  const kept = (row: PickerItem) => (keepsText ? row.text : row.value)
  const isAt = (value: unknown) => (row: PickerItem) => String(kept(row)) === textOf(value)

  async function pick(control: Control): Promise<unknown> {
    const { name, field, filling } = control
    if (!aboutOf(filling) && !(await filling.ready())) return
    // A list that did not come is asked for again.
    await during('', () => listFor(filling).coming)
    if (!listFor(filling).items.value.length) asked.get(filling.page)?.delete(aboutOf(filling))
    const { items, coming } = listFor(filling)
    await during('', () => coming)
    if (!items.value.length && aboutOf(filling)) {
      await afterLogin()
      const isOpen = stack.includes(filling.page)
      return isOpen && (await confirm(`没有取得${wordOf(field)}的可选项`, '重试', '取消')) && pick(control)
    }
    const { record } = filling
    // Rows that read the same are told apart by what else they set.
    const named = items.value.filter(isAt(record[name]))
    const isSet = (row: PickerItem) =>
      Object.entries(sets?.(row, record) ?? {}).every(([other, value]) => alike(record[other], value))
    const marked =
      named.find(isSet) ??
      named[0] ??
      (preselected && items.value.find(isAt(preselected(record, items.value))))
    const current = marked && items.value.indexOf(marked)
    const chosen = await choose(items.value, { title: wordOf(field), current })
    if (chosen && (clearable || chosen.text !== none))
      filling.change(name, kept(chosen), sets?.(chosen, record))
  }

  function draw(control: Control) {
    if (control.closed) return h(Box, { control, mode: 'read' })
    // The list is there when the user wants it.
    listFor(control.filling)
    return h(Box, { control, mode: 'tapped', onClick: () => pick(control) })
  }

  function reads(value: unknown, filling: Filling) {
    const text = textOf(value)
    if (!text || text === none) return ''
    return keepsText ? text : (listFor(filling).items.value.find(isAt(value))?.text ?? text)
  }

  return field<string, NoInfer<Sets>>(label, '', { draw, reads }, options)
}
