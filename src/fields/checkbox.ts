import { h } from 'vue'
import { textOf } from '../core/utils/values'
import { field, labelOf, type Control, type FieldOptions } from './field'

const isChecked = (value: unknown) => Number(value) === 1 || /^true$/i.test(textOf(value))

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

/** The server may return true or false, but expects 1 or 0. Anything else stays as it is stored. */
const parse = (value: unknown) => (/^(true|false)$/i.test(textOf(value)) ? Number(isChecked(value)) : value)

/** A checkbox, stored as 1 or 0. */
export const checkbox = (label: string, options?: FieldOptions<number>) =>
  field<number>(label, 0, { render, parse, format: (value) => (isChecked(value) ? '是' : '否') }, options)
