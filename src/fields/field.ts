import type { VNodeChild } from 'vue'
import type { Row } from '../core/api/answers'
import { textOf } from '../core/utils/values'
import type { FormState } from './formState'

/** What any field can say. */
export interface FieldOptions<V> {
  /** The value of a new record; a function is asked for each new one. */
  initial?: V | (() => V)
  /** What a save says while the field is empty. */
  required?: string
  /** How many characters a save allows. */
  maxLength?: number
  /** The element id of the field's control, where it has a documented one. */
  control?: string
  /** Whether the field belongs to the record; it then is read and saved. */
  saved?: boolean
  /** When the user can't change the field. */
  readonly?(record: Row, formState: FormState): boolean
  /** When the field is drawn and checked; by default always. */
  visible?(record: Row, formState: FormState): boolean
  /** What the field is called for some records, in place of its label. */
  caption?(record: Row, formState: FormState): string | false
  /** The heading of the card on which it stands. */
  group?: string
}

/** A field on the screen. */
export interface Control {
  name: string
  field: Field
  formState: FormState
  readonly: boolean
  /** The value as it reads. */
  text: string
}

/** What makes a kind of field. */
export interface FieldType {
  /** Draws the control; a field without one has no place on the screen. */
  render?(control: Control): VNodeChild
  /** How a value reads, where it isn't as it is kept. */
  format?(value: unknown, formState: FormState): string
  /** What is wrong with a typed text, said after the label. Every save asks, whatever else it checks. */
  validate?(text: string): string | false
  /** Converts a value that the server gives in another form than it is sent. */
  parse?(value: unknown): unknown
  /** Whether the server's value stands for one that the page knows, where it may differ in more than its format. */
  equals?(stored: unknown, known: unknown): boolean
  /** How the value gets into the field; by default it is chosen. */
  is?: 'typed' | 'shown'
  /** Whether the control draws its label itself. */
  hidesLabel?: boolean
}

export interface Field<V = unknown, Sets extends string = string> extends FieldOptions<V>, FieldType {
  label: string
  initial: V | (() => V)
  /** Only for the compiler: the fields that a choice in this one sets. */
  readonly setsFields?: Sets
}

export type Fields = Record<string, Field>
export type Values<F extends Fields> = { [K in keyof F]: Exclude<F[K]['initial'], () => unknown> }

type Strangers<Set, Resource> = string extends Set ? never : Exclude<Set, Resource | undefined>

/** Fields that set no other fields than the record has. */
export type Consistent<F extends Fields, Others = never> = {
  [K in keyof F]: [Strangers<F[K]['setsFields'], keyof F | Others>] extends [never]
    ? unknown
    : { setsUnknownField: Strangers<F[K]['setsFields'], keyof F | Others> }
}

export const field = <V, Sets extends string = never>(
  label: string,
  initial: V,
  kind: FieldType,
  options: FieldOptions<V> = {},
): Field<V, Sets> => ({ label, initial, saved: true, ...kind, ...options })

/** A value without a place on the screen. */
export const hidden = <V>(initial: V, options?: FieldOptions<V>) => field('', initial, {}, options)

/** The key of a row that is chosen in another field, or any other value that the server may send as a number. */
export const hiddenKey = (initial: string | number = '', options?: FieldOptions<string | number>) =>
  hidden(initial, options)

/** Fields that stand together under a heading. */
export const group = <F extends Fields>(heading: string, fields: F) =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, { ...field, group: heading }])) as F

export const initialValues = <F extends Fields>(fields: F) =>
  Object.fromEntries(
    Object.entries(fields).map(([name, { initial }]) => [
      name,
      typeof initial === 'function' ? initial() : initial,
    ]),
  ) as Values<F>

export const savedNames = (fields: Fields) => Object.keys(fields).filter((name) => fields[name]?.saved)

/** Some values of a record, in the order of their names. */
export const valuesOf = (record: Row, names: readonly string[]): Row =>
  Object.fromEntries(names.map((name) => [name, record[name]]))

export const formatValue = (field: Field, value: unknown, formState: FormState) =>
  field.format?.(value, formState) ?? textOf(value)

/** A label within a sentence. */
export const labelOf = ({ label }: Field) => label.replace(/[：:]$/, '')
