import type { VNodeChild } from 'vue'
import type { Row } from '../core/answers'
import { textOf } from '../core/values'
import type { Filling } from './filling'

/** What any field can say. */
export interface FieldOptions<V> {
  /** The value of a new record; a function is asked for each new one. */
  initial?: V | (() => V)
  /** What a save says while the field is empty. */
  missing?: string
  /** How many characters a save allows. */
  longest?: number
  /** The element id of the field's control, where it has a documented one. */
  control?: string
  /** Whether the field belongs to the record; it then is read and saved. */
  saved?: boolean
  /** When the user can't change the field. */
  closed?(record: Row, filling: Filling): boolean
  /** When the field is drawn and checked; by default always. */
  when?(record: Row, filling: Filling): boolean
  /** What the field is called for some records, in place of its label. */
  caption?(record: Row, filling: Filling): string | false
  /** The heading of the card on which it stands. */
  group?: string
}

/** A field on the screen. */
export interface Control {
  name: string
  field: Field
  filling: Filling
  closed: boolean
  /** The value as it reads. */
  text: string
}

/** What makes a kind of field. */
export interface Kind {
  /** Draws the control; a field without one has no place on the screen. */
  draw?(control: Control): VNodeChild
  /** How a value reads, where it isn't as it is kept. */
  reads?(value: unknown, filling: Filling): string
  /** What is wrong with a typed text, said after the label. Every save asks, whatever else it checks. */
  validate?(text: string): string | false
  /** Converts a value that the server gives in another form than it is sent. */
  parse?(value: unknown): unknown
  /** Whether the server's value stands for one that the page knows, where it may differ in more than its format. */
  equals?(stored: unknown, known: unknown): boolean
  /** How the value gets into the field; by default it is chosen. */
  is?: 'typed' | 'shown'
  /** Whether the control draws its label itself. */
  bare?: boolean
}

export interface Field<V = unknown, Sets extends string = string> extends FieldOptions<V>, Kind {
  label: string
  initial: V | (() => V)
  /** Only for the compiler: the fields that a choice in this one sets. */
  readonly setsFields?: Sets
}

export type Fields = Record<string, Field>
export type Values<F extends Fields> = { [K in keyof F]: Exclude<F[K]['initial'], () => unknown> }

type Strangers<Set, Known> = string extends Set ? never : Exclude<Set, Known | undefined>

/** Fields that set no other fields than the record has. */
export type Consistent<F extends Fields, Others = never> = {
  [K in keyof F]: [Strangers<F[K]['setsFields'], keyof F | Others>] extends [never]
    ? unknown
    : { setsUnknownField: Strangers<F[K]['setsFields'], keyof F | Others> }
}

export const field = <V, Sets extends string = never>(
  label: string,
  initial: V,
  kind: Kind,
  options: FieldOptions<V> = {},
): Field<V, Sets> => ({ label, initial, saved: true, ...kind, ...options })

/** A value without a place on the screen. */
export const kept = <V>(initial: V, options?: FieldOptions<V>) => field('', initial, {}, options)

/** The key of a row that is chosen in another field, or any other value that the server may send as a number. */
export const keptKey = (initial: string | number = '', options?: FieldOptions<string | number>) =>
  kept(initial, options)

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

export const reading = (field: Field, value: unknown, filling: Filling) =>
  field.reads?.(value, filling) ?? textOf(value)

/** A label within a sentence. */
export const wordOf = ({ label }: Field) => label.replace(/[：:]$/, '')
