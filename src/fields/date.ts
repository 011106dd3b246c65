import { h } from 'vue'
import type { Row } from '../core/answers'
import { formatDate } from '../core/dates'
import { textOf } from '../core/values'
import DateInput, { patterns } from '../ui/DateInput.vue'
import Box from './Box.vue'
import { field, wordOf, type Control, type FieldOptions } from './field'

interface DateOptions extends FieldOptions<string> {
  /** The first and the last date that can be chosen. */
  earliest?(record: Row): string
  latest?(): string
}

const dated = (type: keyof typeof patterns) => {
  function draw(control: Control, bounds: { min?: string; max?: string }) {
    const { name, field, filling, closed, text } = control
    if (closed) return h(Box, { control, mode: 'read' })
    const onChange = (chosen: string) => filling.change(name, chosen)
    return h(DateInput, {
      class: 'box',
      id: field.control,
      name,
      label: wordOf(field),
      modelValue: text,
      type,
      ...bounds,
      onChange,
    })
  }
  const reads = (value: unknown) => formatDate(textOf(value), patterns[type])
  return (label: string, { earliest, latest, ...options }: DateOptions = {}) =>
    field(
      label,
      '',
      {
        draw: (control) => draw(control, { min: earliest?.(control.filling.record), max: latest?.() }),
        reads,
      },
      options,
    )
}

export const date = dated('date')
export const datetime = dated('datetime-local')
export const month = dated('month')

/** A time of day. What is stored may bring its date along. */
export const time = dated('time')
