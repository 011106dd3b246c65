import { h } from 'vue'
import Box from './Box.vue'
import { field, type Control, type FieldOptions } from './field'
import { normalize } from './number'

interface TextOptions extends FieldOptions<string> {
  /** Selects the phone's keyboard. The value stays a string and is not validated. */
  keyboard?: 'decimal' | 'numeric' | 'tel' | 'email'
  /** Shown while the field is empty. Defaults to 请填写. */
  placeholder?: string
}

const textField =
  (modeFor: (keyboard: TextOptions['keyboard']) => 'line' | 'wrapped' | 'lines') =>
  (label: string, { keyboard, placeholder, ...options }: TextOptions = {}) => {
    const mode = modeFor(keyboard)
    const props = { mode, keyboard, placeholder, ...(keyboard === 'decimal' && { normalize }) }
    const render = (control: Control) => h(Box, { control, ...props })
    return field(label, '', { is: 'typed', render }, options)
  }

/** Text without line breaks. It wraps, so that a long name is seen whole; a number or a code stays on one line. */
export const text = textField((keyboard) => (keyboard ? 'line' : 'wrapped'))

/** Multi-line text. */
export const textarea = textField(() => 'lines')

interface DisplayOptions extends FieldOptions<string | number> {
  /** Formats the value for display. */
  format?(value: unknown): string
}

/** A read-only value, hidden while it is empty. */
export const display = (label: string, options?: DisplayOptions) =>
  field<string | number>(
    label,
    '',
    { is: 'display', render: (control) => h(Box, { control, mode: 'read' }) },
    options,
  )
