import { h } from 'vue'
import Box from './Box.vue'
import { field, type Control, type FieldOptions } from './field'

interface NumberOptions extends FieldOptions<string | number> {
  /** Whether the server takes only a whole number. */
  integer?: boolean
}

const isDecimal = (text: string) => /^-?(\d+\.?\d*|\.\d+)$/.test(text.trim())
const isInteger = (text: string) => /^-?\d+$/.test(text.trim())

/** Some Chinese keyboards have only their own full stop for the decimal point. */
function cleans(typed: string) {
  const pointed = typed.replace('。', '.')
  return isDecimal(pointed) ? pointed : typed
}

/** A quantity or an amount. The box keeps whatever is typed; a save objects to what is no number. */
export function number(label: string, { integer, ...options }: NumberOptions = {}) {
  function draw(control: Control) {
    // A 0 gives way to what is typed.
    const isZero = control.formState.record[control.name] === 0 && !control.readonly
    const props = isZero ? { control: { ...control, text: '' }, placeholder: '0' } : { control }
    return h(Box, { ...props, mode: 'line', keyboard: integer ? 'numeric' : 'decimal', cleans })
  }
  const validate = (text: string) =>
    integer ? !isInteger(text) && '请填写整数!' : !isDecimal(text) && '请填写数字!'
  return field<string | number>(label, '', { is: 'typed', render: draw, validate }, options)
}
