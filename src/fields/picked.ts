import { h } from 'vue'
import type { Row } from '../core/answers'
import { openPicker, type Opener, type OpenerArguments } from '../core/pickeropeners'
import { alert } from '../platform/dialogs'
import Box from './Box.vue'
import { field, wordOf, type Control, type Field, type FieldOptions } from './field'
import type { Filling } from './filling'

/** A choice that is made on a page of its own. */
export interface Picking<O extends Opener = Opener, Sets extends string = string> {
  opener: O
  /** The arguments of the opener. */
  asks?(record: Row, filling: Filling): OpenerArguments<O>
  /** What must be chosen first, as a message. */
  needs?(record: Row, filling: Filling): string | undefined | false
  /** The fields that the chosen rows set; there is at least one. */
  takes(rows: [Row, ...Row[]], record: Row): Record<Sets, unknown>
}

export interface PickedOptions extends FieldOptions<string | number> {
  /** What the record holds without a choice, where the user may take his choice back. */
  empties?: Row
  /** The documented name of the button for that. */
  emptyControl?: string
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

/** Opens a picker for a field. */
function pickFor(name: string, { opener, asks, needs, takes }: Picking, filling: Filling) {
  const { record, page } = filling
  const missing = needs?.(record, filling)
  if (missing) return void alert(missing)
  openPicker(page, opener, asks?.(record, filling) ?? [], (text) => {
    const [first, ...others] = rowsIn(text)
    if (first) filling.change(name, record[name], takes([first, ...others], record))
  })
}

/** A value that is chosen on a page of its own. */
export function picked<const O extends Opener, Sets extends string>(
  label: string,
  picking: Picking<O, Sets>,
  { empties, emptyControl, typed, box, ...options }: PickedOptions = {},
): Field<string | number, NoInfer<Sets>> {
  function draw(control: Control) {
    const { name, field, filling, closed, text } = control
    if (closed) return h(Box, { control, mode: 'read' })
    const onClick = () => pickFor(name, picking, filling)
    const isTyped = typed?.(filling.record, filling)
    if (isTyped || box) {
      // What is typed is no longer the row that was chosen.
      const change = (_: string, value: unknown) => filling.change(name, value, empties)
      const inBox = { ...control, field: { ...field, control: box }, filling: { ...filling, change } }
      const opens = { id: field.control, onClick }
      return isTyped
        ? [h(Box, { control: inBox, mode: 'line' }), h('button', { class: 'beside', ...opens }, '选择')]
        : h('div', { style: 'display: flex; flex: 1', ...opens }, h(Box, { control: inBox, mode: 'tapped' }))
    }
    const empty = {
      id: emptyControl,
      class: 'beside',
      'aria-label': `清除${wordOf(field)}`,
      onClick: () => filling.change(name, '', empties),
    }
    return [h(Box, { control, mode: 'tapped', onClick }), empties && text ? h('button', empty, '清除') : null]
  }
  return field<string | number, Sets>(label, '', { draw }, options)
}
