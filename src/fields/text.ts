import { h } from 'vue'
import Box from './Box.vue'
import { field, type FieldOptions } from './field'

interface TextOptions extends FieldOptions<string> {
  /** Selects the phone's keyboard. The value stays a string and is not validated. */
  keyboard?: 'decimal' | 'numeric' | 'tel' | 'email'
  /** Shown while the field is empty. Defaults to 请填写. */
  placeholder?: string
}

const textField =
  (mode: 'line' | 'lines') =>
  (label: string, { keyboard, placeholder, ...options }: TextOptions = {}) =>
    field(
      label,
      '',
      { is: 'typed', render: (control) => h(Box, { control, mode, keyboard, placeholder }) },
      options,
    )

/** A single line of text. */
export const text = textField('line')

/** Multi-line text. */
export const textarea = textField('lines')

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
