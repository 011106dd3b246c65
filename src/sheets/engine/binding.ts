import type { Row } from '../../core/answers'
import { textOf } from '../../core/values'
import { reading, type Field, type FieldOptions, type Fields } from '../../fields/field'
import type { Filling } from '../../fields/filling'

/** A field whose value a grid sends in another form than as its text. */
export type GridField<V = unknown> = Field<V> & { sends?(value: unknown): unknown }

/** The field in which the text of a choice travels beside its value. */
export const companionOf = (name: string) => `${name}_mc`

export const isSelect = (fields: Fields, name: string) => companionOf(name) in fields

/** Gives each control its documented id. */
export const withControls = (fields: Fields, id: (name: string) => string): Fields =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, { control: id(name), ...field }]))

/** A value as it is saved: the text of its control, and of a drop-down the value. */
export function controlText(fields: Fields, name: string, value: unknown, filling: Filling): string {
  const field = fields[name]
  return field && !isSelect(fields, name) ? reading(field, value, filling) : textOf(value)
}

export const get_mainsheet_value = (values: Row, fields: Fields, filling: Filling): Row =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, controlText(fields, name, value, filling)]),
  )

export const required = { missing: '这是必填字段' } satisfies FieldOptions<never>

/** Closes a field on a sheet that was saved before its page was opened. */
export const read_only_after_save = {
  closed: (_, { page }) => !!page.extras.ins,
} satisfies FieldOptions<never>
