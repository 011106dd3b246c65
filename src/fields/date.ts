import { h } from 'vue'
import type { Row } from '../core/api/answers'
import { formatDate } from '../core/utils/dates'
import { textOf } from '../core/utils/values'
import DateInput, { patterns } from '../ui/DateInput.vue'
import Box from './Box.vue'
import { field, labelOf, type Control, type FieldOptions } from './field'

interface DateOptions extends FieldOptions<string> {
  /** The first and the last date that can be chosen. */
  min?(record: Row): string
  max?(): string
}

const dated = (type: keyof typeof patterns) => {
  function draw(control: Control, bounds: { min?: string; max?: string }) {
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
  const reads = (value: unknown) => formatDate(textOf(value), patterns[type])
  return (label: string, { min, max, ...options }: DateOptions = {}) =>
    field(
      label,
      '',
      {
        render: (control) => draw(control, { min: min?.(control.formState.record), max: max?.() }),
        format: reads,
      },
      options,
    )
}

export const date = dated('date')
export const datetime = dated('datetime-local')
export const month = dated('month')

/** A time of day. What is stored may bring its date along. */
export const time = dated('time')
