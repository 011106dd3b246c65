import { h } from 'vue'
import type { Row } from '../core/api/answers'
import { formatDate } from '../core/utils/dates'
import { textOf } from '../core/utils/values'
import DateInput, { patterns } from '../ui/DateInput.vue'
import Box from './Box.vue'
import { field, labelOf, type Control, type FieldOptions } from './field'

interface DateOptions extends FieldOptions<string> {
  /** The earliest date that can be chosen. */
  min?(record: Row): string
  /** The latest date that can be chosen. */
  max?(): string
}

/** Whether a text holds a year or a time. Browsers would also parse "9" and "7.30" as dates. */
const isReadable = (text: string, type: keyof typeof patterns) =>
  (type === 'time' ? /\d:\d\d/ : /\d{4}\D|\D\d{4}/).test(text)

const dateField = (type: keyof typeof patterns) => {
  function render(control: Control, bounds: { min?: string; max?: string }) {
    const { name, field, formState, readonly, text } = control
    if (readonly) return h(Box, { control, mode: 'read' })
    const onChange = (chosen: string) => formState.setValue(name, chosen)
    return h(DateInput, {
      class: 'box',
      id: field.control,
      name,
      label: labelOf(field),
      modelValue: text,
      type,
      ...bounds,
      onChange,
    })
  }
  function format(value: unknown) {
    const text = textOf(value)
    return isReadable(text, type) ? formatDate(text, patterns[type]) : text
  }
  return (label: string, { min, max, ...options }: DateOptions = {}) =>
    field(
      label,
      '',
      {
        render: (control) => render(control, { min: min?.(control.formState.record), max: max?.() }),
        format,
      },
      options,
    )
}

export const date = dateField('date')
export const datetime = dateField('datetime-local')
export const month = dateField('month')

/** A time of day. The stored value may include a date. */
export const time = dateField('time')
