import { h } from 'vue'
import type { Row } from '../core/answers'
import { openPicker, type Opener, type OpenerArguments } from '../core/pickeropeners'
import { alike, textOf } from '../core/values'
import { alert } from '../platform/dialogs'
import Box from './Box.vue'
import { field, valuesOf, wordOf, type Control, type Field, type FieldOptions } from './field'
import type { Filling } from './filling'

/** A choice that is made on a page of its own. */
export interface Picking<O extends Opener = Opener, Sets extends string = string> {
  opener: O
  /** The arguments of the opener. */
  asks?(record: Row, filling: Filling): OpenerArguments<O>
  /** What must be chosen first, as a message. */
  needs?(record: Row, filling: Filling): string | undefined | false
  /** The fields that the chosen rows set; there is at least one. Some pickers say more in their `answer`. */
  takes(rows: [Row, ...Row[]], record: Row, answer: Row): Record<Sets, unknown>
}

export interface PickedOptions extends FieldOptions<string | number> {
  /** What the record holds without a choice, where the user may take his choice back. */
  empties?: Row
  /** The documented name of the button for that. */
  emptyControl?: string
  /** What was chosen under the former row, and is reset once the keys in `empties` change. */
  resets?(record: Row): Row
  /** When the value may be typed as well. */
  typed?(record: Row, filling: Filling): boolean
  /** The documented name of the box, where it has another than the control that opens the picker. */
  box?: string
}

function rowsIn(answer: string): Row[] {
  try {
    return [(JSON.parse(answer) as { data: Row | Row[] }).data].flat()
  } catch {
    void alert(`数据转换失败，请联系系统管理员${answer}`)
    return []
  }
}

const holds = (record: Row, values: Row) =>
  Object.keys(values).every((name) => alike(record[name], values[name]))

/** Opens a picker for a field. What it is asked with may be the applicant's, so it waits for him. */
export async function pickFor(
  name: string,
  { opener, asks, needs, takes }: Picking,
  filling: Filling,
  { empties = {}, resets }: PickedOptions,
) {
  if (!(await filling.ready())) return
  const { record, page } = filling
  const missing = needs?.(record, filling)
  if (missing) return void alert(missing)
  openPicker(page, opener, asks?.(record, filling) ?? [], (text) => {
    const [first, ...others] = rowsIn(text)
    if (!first) return
    const taken = takes([first, ...others], record, JSON.parse(text))
    const isSame = holds(record, valuesOf(taken, Object.keys(empties)))
    filling.change(name, record[name], { ...(!isSame && resets?.(record)), ...taken })
  })
}

/** Typing into a picked name. The name is without its keys only while it differs from what was picked. */
function typing({ asks }: Picking, { empties = {}, resets }: PickedOptions) {
  const picks = new WeakMap<Row, { text: string; question: string; before: Row; reset: Row }>()
  return (filling: Filling) => (name: string, text: unknown) => {
    const { record } = filling
    // A row that was picked from another list, such as another terminal's clients, does not come back.
    const question = JSON.stringify(asks?.({ ...record, ...empties }, filling) ?? [])
    const hasKeys = !holds(record, empties)
    const reset = (hasKeys && resets?.(record)) || {}
    if (hasKeys) picks.set(record, { text: textOf(record[name]), question, before: { ...record }, reset })
    const pick = picks.get(record)
    if (!pick || pick.text !== text || pick.question !== question)
      return filling.change(name, text, { ...empties, ...reset })
    const restored = { ...empties, ...(holds(record, pick.reset) && pick.reset) }
    filling.change(name, text, valuesOf(pick.before, Object.keys(restored)))
  }
}

/** A value that is chosen on a page of its own. */
export function picked<const O extends Opener, Sets extends string>(
  label: string,
  picking: Picking<O, Sets>,
  { empties, emptyControl, resets, typed, box, ...options }: PickedOptions = {},
): Field<string | number, NoInfer<Sets>> {
  const changeIn = typing(picking, { empties, resets })

  function draw(control: Control) {
    const { name, field, filling, closed, text } = control
    if (closed) return h(Box, { control, mode: 'read' })
    const onClick = () => pickFor(name, picking, filling, { empties, resets })
    const isTyped = typed?.(filling.record, filling)
    if (isTyped || box) {
      const change = changeIn(filling)
      const inBox = { ...control, field: { ...field, control: box }, filling: { ...filling, change } }
      const opens = { id: field.control, onClick }
      return isTyped
        ? [h(Box, { control: inBox, mode: 'wrapped' }), h('button', { class: 'beside', ...opens }, '选择')]
        : h('div', { style: 'display: flex; flex: 1', ...opens }, h(Box, { control: inBox, mode: 'tapped' }))
    }
    const empty = {
      id: emptyControl,
      class: 'beside',
      'aria-label': `清除${wordOf(field)}`,
      onClick: () => filling.change(name, '', { ...empties, ...resets?.(filling.record) }),
    }
    return [h(Box, { control, mode: 'tapped', onClick }), empties && text ? h('button', empty, '清除') : null]
  }
  return field<string | number, Sets>(label, '', { draw }, options)
}
