import { h } from 'vue'
import Box from './Box.vue'
import { field, type Control, type FieldOptions } from './field'

/** Digits with one point and a sign; a Chinese keyboard has a full stop of its own. */
const cleans = (typed: string) =>
  /^-?\d*\.?\d*/.exec(typed.replaceAll('。', '.').replace(/[^\d.-]/g, ''))?.[0] ?? ''

function draw(control: Control) {
  // A 0 gives way to what is typed.
  const isZero = control.filling.record[control.name] === 0 && !control.closed
  const props = isZero ? { control: { ...control, text: '' }, hint: '0' } : { control }
  return h(Box, { ...props, mode: 'line', keys: 'decimal', cleans })
}

/** A quantity or an amount. What was stored stays as it is until the user types. */
export const number = (label: string, options?: FieldOptions<string | number>) =>
  field<string | number>(label, '', { is: 'typed', draw }, options)
