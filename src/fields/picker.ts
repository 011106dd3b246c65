import { h } from 'vue'
import type { Row } from '../core/api/answers'
import { openPicker, type Opener, type OpenerArguments } from '../core/navigation/pickerOpeners'
import { isSameValue, textOf } from '../core/utils/values'
import { alert } from '../platform/dialogs'
import Box from './Box.vue'
import { field, valuesOf, labelOf, type Control, type Field, type FieldOptions } from './field'
import type { FormState } from './formState'

/** A choice that is made on a page of its own. */
export interface PickerConfig<O extends Opener = Opener, Sets extends string = string> {
  opener: O
  /** The arguments of the opener. */
  args?(record: Row, formState: FormState): OpenerArguments<O>
  /** What must be chosen first, as a message. */
  precondition?(record: Row, formState: FormState): string | undefined | false
  /** The fields that the chosen rows set; there is at least one. Some pickers say more in their `answer`. */
  toValues(rows: [Row, ...Row[]], record: Row, answer: Row): Record<Sets, unknown>
}

export interface PickerFieldOptions extends FieldOptions<string | number> {
  /** What the record holds without a choice, where the user may take his choice back. */
  emptyValues?: Row
  /** The documented name of the button for that. */
  clearControl?: string
  /** What was chosen under the former row, and is reset once the keys in `empties` change. */
  resets?(record: Row): Row
  /** When the value may be typed as well. */
  allowTyping?(record: Row, formState: FormState): boolean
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
  Object.keys(values).every((name) => isSameValue(record[name], values[name]))

/** Opens a picker for a field. What it is asked with may be the applicant's, so it waits for him. */
export async function pickFor(
  name: string,
  { opener, args, precondition, toValues }: PickerConfig,
  formState: FormState,
  { emptyValues = {}, resets }: PickerFieldOptions,
) {
  if (!(await formState.ready())) return
  const { record, page } = formState
  const message = precondition?.(record, formState)
  if (message) return void alert(message)
  openPicker(page, opener, args?.(record, formState) ?? [], (text) => {
    const [first, ...others] = rowsIn(text)
    if (!first) return
    const taken = toValues([first, ...others], record, JSON.parse(text))
    const isSame = holds(record, valuesOf(taken, Object.keys(emptyValues)))
    formState.setValue(name, record[name], { ...(!isSame && resets?.(record)), ...taken })
  })
}

/** Typing into a picked name. The name is without its keys only while it differs from what was picked. */
function typing({ args }: PickerConfig, { emptyValues = {}, resets }: PickerFieldOptions) {
  const picks = new WeakMap<Row, { text: string; question: string; before: Row; reset: Row }>()
  return (formState: FormState) => (name: string, text: unknown) => {
    const { record } = formState
    // A row that was picked from another list, such as another terminal's clients, does not come back.
    const question = JSON.stringify(args?.({ ...record, ...emptyValues }, formState) ?? [])
    const hasKeys = !holds(record, emptyValues)
    const reset = (hasKeys && resets?.(record)) || {}
    if (hasKeys) picks.set(record, { text: textOf(record[name]), question, before: { ...record }, reset })
    const pick = picks.get(record)
    if (!pick || pick.text !== text || pick.question !== question)
      return formState.setValue(name, text, { ...emptyValues, ...reset })
    const restored = { ...emptyValues, ...(holds(record, pick.reset) && pick.reset) }
    formState.setValue(name, text, valuesOf(pick.before, Object.keys(restored)))
  }
}

/** A value that is chosen on a page of its own. */
export function picker<const O extends Opener, Sets extends string>(
  label: string,
  picking: PickerConfig<O, Sets>,
  { emptyValues, clearControl, resets, allowTyping, box, ...options }: PickerFieldOptions = {},
): Field<string | number, NoInfer<Sets>> {
  const changeIn = typing(picking, { emptyValues, resets })

  function draw(control: Control) {
    const { name, field, formState, readonly, text } = control
    if (readonly) return h(Box, { control, mode: 'read' })
    const onClick = () => pickFor(name, picking, formState, { emptyValues, resets })
    const isTyped = allowTyping?.(formState.record, formState)
    if (isTyped || box) {
      const change = changeIn(formState)
      const inBox = {
        ...control,
        field: { ...field, control: box },
        formState: { ...formState, setValue: change },
      }
      const opens = { id: field.control, onClick }
      return isTyped
        ? [h(Box, { control: inBox, mode: 'wrapped' }), h('button', { class: 'beside', ...opens }, '选择')]
        : h('div', { style: 'display: flex; flex: 1', ...opens }, h(Box, { control: inBox, mode: 'tapped' }))
    }
    const empty = {
      id: clearControl,
      class: 'beside',
      'aria-label': `清除${labelOf(field)}`,
      onClick: () => formState.setValue(name, '', { ...emptyValues, ...resets?.(formState.record) }),
    }
    return [
      h(Box, { control, mode: 'tapped', onClick }),
      emptyValues && text ? h('button', empty, '清除') : null,
    ]
  }
  return field<string | number, Sets>(label, '', { render: draw }, options)
}
