import { h } from 'vue'
import Box from './Box.vue'
import { field, type FieldOptions } from './field'

interface TextOptions extends FieldOptions<string> {
  /** The phone's keyboard. Whatever is typed with it stays a text. */
  keys?: 'decimal' | 'numeric' | 'tel' | 'email'
  /** What the empty box says. */
  hint?: string
}

const typed =
  (mode: 'line' | 'lines') =>
  (label: string, { keys, hint, ...options }: TextOptions = {}) =>
    field(label, '', { is: 'typed', draw: (control) => h(Box, { control, mode, keys, hint }) }, options)

export const text = typed('line')

/** A text of several lines. */
export const area = typed('lines')

interface ShownOptions extends FieldOptions<string | number> {
  reads?(value: unknown): string
}

/** A value that the user reads and does not type. */
export const shown = (label: string, options?: ShownOptions) =>
  field<string | number>(
    label,
    '',
    { is: 'shown', draw: (control) => h(Box, { control, mode: 'read' }) },
    options,
  )
