import { h } from 'vue'
import { formatDate } from '../core/dates'
import { textOf } from '../core/values'
import DateInput, { patterns } from '../ui/DateInput.vue'
import Box from './Box.vue'
import { field, type Control, type FieldOptions } from './field'

const dated = (type: keyof typeof patterns) => {
  function draw(control: Control) {
    const { name, field, filling, closed, text } = control
    if (closed) return h(Box, { control, mode: 'read' })
    const onChange = (chosen: string) => filling.change(name, chosen)
    return h(DateInput, { class: 'box', id: field.control, name, modelValue: text, type, onChange })
  }
  const reads = (value: unknown) => formatDate(textOf(value), patterns[type])
  return (label: string, options?: FieldOptions<string>) => field(label, '', { draw, reads }, options)
}

export const date = dated('date')
export const datetime = dated('datetime-local')
export const month = dated('month')
