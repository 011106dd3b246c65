import { h } from 'vue'
import { field, labelOf, type Control, type FieldOptions } from './field'

const isTicked = (value: unknown) => Number(value) === 1

function draw({ name, field, formState, readonly }: Control) {
  const box = h('input', {
    id: field.control,
    type: 'checkbox',
    name,
    'aria-label': labelOf(field),
    checked: isTicked(formState.record[name]),
    disabled: readonly,
    onChange: ({ target }: Event) => formState.setValue(name, Number((target as HTMLInputElement).checked)),
  })
  return h('label', { class: 'tick' }, box)
}

const parse = (value: unknown) => Number(isTicked(value))

/** A box that is ticked (1) or not (0). The server may give it back as true, false or null. */
export const checkbox = (label: string, options?: FieldOptions<number>) =>
  field<number>(
    label,
    0,
    { render: draw, parse, format: (value) => (isTicked(value) ? '是' : '否') },
    options,
  )
