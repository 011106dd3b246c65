import type { Row } from '../../core/api/answers'
import { isSameValue, textOf } from '../../core/utils/values'
import { formatValue, type Field, type FieldOptions, type Fields } from '../../fields/field'
import type { FormState } from '../../fields/formState'

/** A field with its own wire format in a grid; by default it is sent as text. */
export type GridField<V = unknown> = Field<V> & { serialize?(value: unknown): unknown }

/** The field that holds the text (mc, 名称) of a choice beside its value. */
export const companionOf = (name: string) => `${name}_mc`

export const isSelect = (fields: Fields, name: string) => companionOf(name) in fields

/** Gives each control an id, unless its field has one. */
export const withControls = (fields: Fields, id: (name: string) => string): Fields =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, { control: id(name), ...field }]))

/** A value as it is saved: as text, but for a null that nobody has filled in. */
export function controlText(fields: Fields, name: string, value: unknown, formState: FormState) {
  if (value === null) return null
  const [field, stored] = [fields[name], textOf(value)]
  if (!field || isSelect(fields, name)) return stored
  // A day is shown, and expected, without the midnight that servers add. Nothing else may be lost by formatting.
  const shown = formatValue(field, value, formState)
  return isSameValue(shown, stored) ? shown : stored
}

/** The values of the controls. A key without one, such as that of a chosen row, is sent only if it has changed. */
export const get_mainsheet_value = (values: Row, fields: Fields, formState: FormState): Row =>
  Object.fromEntries(
    Object.entries(values)
      .filter(([name]) => !isSelect(fields, name) || fields[name]?.render || formState.isChanged(name))
      .map(([name, value]) => [name, controlText(fields, name, value, formState)]),
  )

export const required = { required: '这是必填字段' } satisfies FieldOptions<never>

/** Makes a field read-only when an existing sheet is opened. */
export const read_only_after_save = {
  readonly: (_, { page }) => !!page.extras.ins,
} satisfies FieldOptions<never>
