import { h } from 'vue'
import { field, labelOf, type Control, type FieldOptions } from './field'

const isChecked = (value: unknown) => Number(value) === 1

function render({ name, field, formState, readonly }: Control) {
  const box = h('input', {
    id: field.control,
    type: 'checkbox',
    name,
    'aria-label': labelOf(field),
    checked: isChecked(formState.record[name]),
    disabled: readonly,
    onChange: ({ target }: Event) => formState.setValue(name, Number((target as HTMLInputElement).checked)),
  })
  return h('label', { class: 'tick' }, box)
}

const parse = (value: unknown) => Number(isChecked(value))

/** A checkbox, stored as 1 or 0. The server may return it as true, false or null. */
export const checkbox = (label: string, options?: FieldOptions<number>) =>
  field<number>(label, 0, { render, parse, format: (value) => (isChecked(value) ? '是' : '否') }, options)
