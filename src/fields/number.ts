import { h } from 'vue'
import Box from './Box.vue'
import { field, type Control, type FieldOptions } from './field'

interface NumberOptions extends FieldOptions<string | number> {
  /** Accept whole numbers only. */
  integer?: boolean
}

const isDecimal = (text: string) => /^-?(\d+\.?\d*|\.\d+)$/.test(text.trim())
const isInteger = (text: string) => /^-?\d+$/.test(text.trim())

/** Some Chinese keyboards only offer the ideographic full stop for the decimal point. */
export function normalize(typed: string) {
  const normalized = typed.replace('。', '.')
  return isDecimal(normalized) ? normalized : typed
}

/** A quantity or an amount. Any text can be typed; saving rejects what is not a number. */
export function number(label: string, { integer, ...options }: NumberOptions = {}) {
  const render = (control: Control) =>
    h(Box, { control, mode: 'line', keyboard: integer ? 'numeric' : 'decimal', normalize })
  const validate = (text: string) =>
    integer ? !isInteger(text) && '请填写整数!' : !isDecimal(text) && '请填写数字!'
  return field<string | number>(label, '', { is: 'typed', render, validate }, options)
}
