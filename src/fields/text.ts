import { h } from 'vue'
import Box from './Box.vue'
import { field, type FieldOptions } from './field'

interface TextOptions extends FieldOptions<string> {
  /** The phone's keyboard. Whatever is typed with it stays a text. */
  keyboard?: 'decimal' | 'numeric' | 'tel' | 'email'
  /** What the empty box says. */
  placeholder?: string
}

const typed =
  (mode: 'line' | 'lines') =>
  (label: string, { keyboard, placeholder, ...options }: TextOptions = {}) =>
    field(
      label,
      '',
      { is: 'typed', render: (control) => h(Box, { control, mode, keyboard, placeholder }) },
      options,
    )

export const text = typed('line')

/** A text of several lines. */
export const textarea = typed('lines')

interface DisplayOptions extends FieldOptions<string | number> {
  format?(value: unknown): string
}

/** A value that the user reads and does not type. */
export const display = (label: string, options?: DisplayOptions) =>
  field<string | number>(
    label,
    '',
    { is: 'shown', render: (control) => h(Box, { control, mode: 'read' }) },
    options,
  )
