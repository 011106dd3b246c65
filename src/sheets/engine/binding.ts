import type { Row } from '../../core/api/answers'
import { textOf } from '../../core/utils/values'
import { formatValue, type Field, type FieldOptions, type Fields } from '../../fields/field'
import type { FormState } from '../../fields/formState'

/** A field whose value a grid sends in another form than as its text. */
export type GridField<V = unknown> = Field<V> & { serialize?(value: unknown): unknown }

/** The field in which the text of a choice travels beside its value. */
export const companionOf = (name: string) => `${name}_mc`

export const isSelect = (fields: Fields, name: string) => companionOf(name) in fields

/** Gives each control its documented id. */
export const withControls = (fields: Fields, id: (name: string) => string): Fields =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, { control: id(name), ...field }]))

/** A value as it is saved: the text of its control, and of a drop-down the value. */
export function controlText(fields: Fields, name: string, value: unknown, formState: FormState): string {
  const field = fields[name]
  return field && !isSelect(fields, name) ? formatValue(field, value, formState) : textOf(value)
}

export const get_mainsheet_value = (values: Row, fields: Fields, formState: FormState): Row =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, controlText(fields, name, value, formState)]),
  )

export const required = { required: '这是必填字段' } satisfies FieldOptions<never>

/** Closes a field on a sheet that was saved before its page was opened. */
export const read_only_after_save = {
  readonly: (_, { page }) => !!page.extras.ins,
} satisfies FieldOptions<never>
