import type { VNodeChild } from 'vue'
import type { Row } from '../core/api/answers'
import { textOf } from '../core/utils/values'
import type { Formula } from './computed'
import type { FormState } from './formState'

/** The options that every field type accepts. */
export interface FieldOptions<V> {
  /** The value in a new record. A function is called once per record. */
  initial?: V | (() => V)
  /** Makes the field required; this is the error message for an empty value. */
  required?: string
  /** The maximum number of characters, checked on save. */
  maxLength?: number
  /** Calculates the value from other fields, whenever the user changes one of them. */
  computed?: Formula
  /** The `id` of the field's control element. */
  control?: string
  /** Whether the field is saved with the record. Defaults to true. */
  saved?: boolean
  /** Whether it is loaded with the record. Defaults to `saved`. */
  loaded?: boolean
  /** Makes the field read-only while it returns true. */
  readonly?(record: Row, formState: FormState): boolean
  /** Hides the field, and skips its checks, while it returns false. */
  visible?(record: Row, formState: FormState): boolean
  /** A label that depends on the record. Return false to use the static label. */
  caption?(record: Row, formState: FormState): string | false
  /** The heading of the field's card. Adjacent fields of the same group share a card. */
  group?: string
}

/** What a field type's `render`, or a custom component, receives. */
export interface Control {
  name: string
  field: Field
  formState: FormState
  readonly: boolean
  /** The formatted value. */
  text: string
}

/** The behaviour of a type of field, such as `text` or `date`. */
export interface FieldType {
  /** Renders the control. A field without it is hidden. */
  render?(control: Control): VNodeChild
  /** Formats the value for display. Defaults to the value as text. */
  format?(value: unknown, formState: FormState): string
  /**
   * Returns a format error for typed text, to be shown after the label. Runs even on saves that skip the
   * checks.
   */
  validate?(text: string): string | false
  /** Converts a loaded value, for types that the server returns in another form than it accepts. */
  parse?(value: unknown): unknown
  /** Compares the server's value with the page's, to detect concurrent edits. Defaults to `isSameValue`. */
  equals?(stored: unknown, known: unknown): boolean
  /** Whether the value is typed or only displayed. By default it is chosen, as from a list or a picker. */
  is?: 'typed' | 'display'
  /** The control takes the full width, and no label is rendered beside it. */
  hidesLabel?: boolean
}

export interface Field<V = unknown, Sets extends string = string> extends FieldOptions<V>, FieldType {
  label: string
  initial: V | (() => V)
  /** Type-level only: the other fields that a choice in this one sets. See `Consistent`. */
  readonly setsFields?: Sets
}

/** Fields by name, in display order. */
export type Fields = Record<string, Field>
export type Values<F extends Fields> = { [K in keyof F]: Exclude<F[K]['initial'], () => unknown> }

type UnknownNames<Set, Known> = string extends Set ? never : Exclude<Set, Known | undefined>

/** Makes it a compile error for a picker or choice to set a field that the record doesn't have. */
export type Consistent<F extends Fields, Others = never> = {
  [K in keyof F]: [UnknownNames<F[K]['setsFields'], keyof F | Others>] extends [never]
    ? unknown
    : { setsUnknownField: UnknownNames<F[K]['setsFields'], keyof F | Others> }
}

/** Creates a field of the given type; the base of `text`, `date` and the others. */
export const field = <V, Sets extends string = never>(
  label: string,
  initial: V,
  type: FieldType,
  options: FieldOptions<V> = {},
): Field<V, Sets> => ({ label, initial, saved: true, ...type, ...options })

/** A field that is part of the record but not rendered. */
export const hidden = <V>(initial: V, options?: FieldOptions<V>) => field('', initial, {}, options)

/** A hidden field for the key of a chosen row, or any other value that the server may send as a number. */
export const hiddenKey = (initial: string | number = '', options?: FieldOptions<string | number>) =>
  hidden(initial, options)

/** The same fields, each with further options. */
export const withOptions = <F extends Fields>(fields: F, options: Partial<Field>) =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, { ...field, ...options }])) as F

/** All fields but the named ones. */
export const without = (fields: Fields, names: readonly string[] = []): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => !names.includes(name)))

/** Puts fields on a card of their own, under a heading. */
export const group = <F extends Fields>(heading: string, fields: F) => withOptions(fields, { group: heading })

export const initialValues = <F extends Fields>(fields: F) =>
  Object.fromEntries(
    Object.entries(fields).map(([name, { initial }]) => [
      name,
      typeof initial === 'function' ? initial() : initial,
    ]),
  ) as Values<F>

export const savedNames = (fields: Fields) => Object.keys(fields).filter((name) => fields[name]?.saved)

export const isLoaded = ({ saved, loaded = saved }: Pick<Field, 'saved' | 'loaded'>) => !!loaded

/** Picks the named values from a record, in the order of `names`. */
export const valuesOf = (record: Row, names: readonly string[]): Row =>
  Object.fromEntries(names.map((name) => [name, record[name]]))

export const formatValue = (field: Field, value: unknown, formState: FormState) =>
  field.format?.(value, formState) ?? textOf(value)

/** The label without its trailing colon, for use in messages. */
export const labelOf = ({ label }: Field) => label.replace(/[：:]$/, '')
