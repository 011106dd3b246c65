import { h } from 'vue'
import { field, wordOf, type Control, type FieldOptions } from './field'

const isTicked = (value: unknown) => Number(value) === 1

function draw({ name, field, filling, closed }: Control) {
  const box = h('input', {
    id: field.control,
    type: 'checkbox',
    name,
    'aria-label': wordOf(field),
    checked: isTicked(filling.record[name]),
    disabled: closed,
    onChange: ({ target }: Event) => filling.change(name, Number((target as HTMLInputElement).checked)),
  })
  return h('label', { class: 'tick' }, box)
}

/** A box that is ticked (1) or not (0). */
export const tick = (label: string, options?: FieldOptions<number>) =>
  field<number>(label, 0, { draw, reads: (value) => (isTicked(value) ? '是' : '否') }, options)
