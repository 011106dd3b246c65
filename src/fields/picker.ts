import { h } from 'vue'
import type { Row } from '../core/api/answers'
import { openPicker, type Opener, type OpenerArguments } from '../core/navigation/pickerOpeners'
import { hasValues, strict, textOf } from '../core/utils/values'
import { alert } from '../platform/dialogs'
import { assertComplete } from './assertions'
import Box from './Box.vue'
import { resetValues, type ChoiceOptions } from './choice'
import { field, valuesOf, labelOf, type Control, type Field, type FieldOptions } from './field'
import type { FormState } from './formState'

/** How a field opens a picker page and uses its result. */
export interface PickerConfig<O extends Opener = Opener, Sets extends string = string> {
  /** Which picker to open: one of the openers in `pickerOpeners.ts`. */
  opener: O
  /** The arguments for the opener. */
  args?(record: Row, formState: FormState): OpenerArguments<O>
  /** Returns a message to show instead of opening the picker, e.g. when another field must be chosen first. */
  precondition?(record: Row, formState: FormState): string | undefined | false
  /** Whether the field takes several rows. */
  multiple?: boolean
  /** Maps the chosen rows to field values. `answer` is the picker's whole result, which may hold more than rows. */
  toValues(rows: [Row, ...Row[]], record: Row, answer: Row): Record<Sets, unknown>
}

export interface PickerFieldOptions extends FieldOptions<string | number>, Pick<ChoiceOptions, 'resets'> {
  /** Makes the field clearable: the values of the other fields that a choice sets, while nothing is chosen. */
  emptyValues?: Row
  /** The `id` of the clear button. */
  clearControl?: string
  /** While it returns true, the user may type a value as well as pick one. */
  allowTyping?(record: Row, formState: FormState): boolean
  /** The `id` of the text box, if that is a separate element from the control that opens the picker. */
  box?: string
}

/** A chosen row. In development, a misspelled column is an error instead of an empty key that nobody notices. */
export const chosenRow = (row: Row) =>
  import.meta.env.DEV
    ? strict(row, (column) => new Error(`The chosen row has no ${column}, only ${Object.keys(row).join()}`))
    : row

function rowsIn(answer: string): Row[] {
  try {
    return [(JSON.parse(answer) as { data: Row | Row[] }).data].flat().map(chosenRow)
  } catch {
    void alert(`数据转换失败，请联系系统管理员${answer}`)
    return []
  }
}

/** Opens a field's picker. Waits for the initial data first, since the arguments may depend on the applicant. */
export async function pickFor(
  name: string,
  { opener, args, precondition, multiple, toValues }: PickerConfig,
  formState: FormState,
  { emptyValues, resets }: PickerFieldOptions,
) {
  if (!(await formState.ready())) return
  const { record, page } = formState
  const message = precondition?.(record, formState)
  if (message) return void alert(message)
  const onPick = (text: string) => {
    const [first, ...others] = rowsIn(text)
    if (!first) return
    const values = toValues([first, ...others], record, JSON.parse(text))
    // The name may be missing in a stored record, or have changed.
    const keys = Object.keys(emptyValues ?? values).filter((key) => key !== name)
    const reset = resetValues(record, resets)
    if (import.meta.env.DEV && emptyValues)
      assertComplete({ [name]: '', ...emptyValues, ...reset }, Object.keys(values))
    const isSame = hasValues(record, valuesOf(values, keys))
    formState.setValue(name, record[name], { ...(!isSame && reset), ...values })
  }
  openPicker(page, opener, args?.(record, formState) ?? [], onPick, { multiple })
}

/** Handles typing over a picked name: its keys are cleared, and restored if the same name is typed again. */
function typingHandler({ args }: PickerConfig, { emptyValues = {}, resets }: PickerFieldOptions) {
  const picks = new WeakMap<Row, { text: string; query: string; before: Row; reset: Row }>()
  return (formState: FormState) => (name: string, text: unknown) => {
    const { record } = formState
    // Don't restore a row that was picked with other arguments, e.g. from another terminal's clients.
    const query = JSON.stringify(args?.({ ...record, ...emptyValues }, formState) ?? [])
    const hasKeys = !hasValues(record, emptyValues)
    const reset = hasKeys ? resetValues(record, resets) : {}
    if (hasKeys) picks.set(record, { text: textOf(record[name]), query, before: { ...record }, reset })
    const pick = picks.get(record)
    if (!pick || pick.text !== text || pick.query !== query)
      return formState.setValue(name, text, { ...emptyValues, ...reset })
    const restored = { ...emptyValues, ...(hasValues(record, pick.reset) && pick.reset) }
    formState.setValue(name, text, valuesOf(pick.before, Object.keys(restored)))
  }
}

/** A field whose value is chosen on a picker page. */
export function picker<const O extends Opener, Sets extends string>(
  label: string,
  config: PickerConfig<O, Sets>,
  { emptyValues, clearControl, resets, allowTyping, box, ...options }: PickerFieldOptions = {},
): Field<string | number, NoInfer<Sets>> {
  const setterFor = typingHandler(config, { emptyValues, resets })

  function render(control: Control) {
    const { name, field, formState, readonly, text } = control
    if (readonly) return h(Box, { control, mode: 'read' })
    const onClick = () => pickFor(name, config, formState, { emptyValues, resets })
    const isTyped = allowTyping?.(formState.record, formState)
    if (isTyped || box) {
      const change = setterFor(formState)
      const inBox = {
        ...control,
        field: { ...field, control: box },
        formState: { ...formState, setValue: change },
      }
      const trigger = { id: field.control, onClick }
      return isTyped
        ? [h(Box, { control: inBox, mode: 'wrapped' }), h('button', { class: 'beside', ...trigger }, '选择')]
        : h(
            'div',
            { style: 'display: flex; flex: 1', ...trigger },
            h(Box, { control: inBox, mode: 'tapped' }),
          )
    }
    const clearButton = {
      id: clearControl,
      class: 'beside',
      'aria-label': `清除${labelOf(field)}`,
      onClick: () =>
        formState.setValue(name, '', { ...emptyValues, ...resetValues(formState.record, resets) }),
    }
    return [
      h(Box, { control, mode: 'tapped', onClick }),
      emptyValues && text ? h('button', clearButton, '清除') : null,
    ]
  }
  return field<string | number, Sets>(label, '', { render }, options)
}
