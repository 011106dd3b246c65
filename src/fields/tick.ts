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

const parse = (value: unknown) => Number(isTicked(value))

/** A box that is ticked (1) or not (0). The server may give it back as true, false or null. */
export const tick = (label: string, options?: FieldOptions<number>) =>
  field<number>(label, 0, { draw, parse, reads: (value) => (isTicked(value) ? '是' : '否') }, options)
