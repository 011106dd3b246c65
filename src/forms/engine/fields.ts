import type { Component } from 'vue'
import type { Row } from '../../core/answers'
import type { PickerItem } from '../../core/lookups'
import type { Office } from '../../core/office'
import type { Opener } from '../../core/pickeropeners'
import type { Page } from '../../pages/pages'

/** A record that the user fills in: that of a form, or a row under it. */
export interface Filling {
  page: Page
  office: Office
  readonly record: Record<string, unknown>
  /** The record of the request: this one, or the one that a row belongs to. */
  readonly request: Record<string, unknown>
  /** Takes a value that the user has chosen or typed, with the row of a list that it came from. */
  change(name: string, value: unknown, row?: PickerItem): void
}

/** A choice that is made on a page of its own. */
export interface Picking {
  opener: Opener
  /** The arguments of the opener. */
  asks?(record: Record<string, unknown>, filling: Filling): readonly unknown[]
  /** What must be chosen first, as a message. */
  needs?(record: Record<string, unknown>, filling: Filling): string | undefined | false
  /** The fields that the chosen rows set; there is at least one. */
  takes(rows: [Row, ...Row[]]): Record<string, unknown>
}

export interface Field<V = unknown> {
  kind: 'text' | 'area' | 'number' | 'date' | 'datetime' | 'choice' | 'shown' | 'kept' | 'own' | 'picked'
  label: string
  initial: V
  /** What a save says while the field is empty. */
  missing?: string
  /** The element id of the field's control, where it has a documented one. */
  control?: string
  /** Whether the field belongs to the record; it then is read and saved. */
  saved?: boolean
  /** The rows of a choice. */
  rows?: readonly PickerItem[] | ((office: Office) => Promise<PickerItem[]>)
  /** Whether a choice keeps the row's text in place of its value. */
  keepsText?: boolean
  picking?: Picking
  /** Other fields that a chosen row sets. */
  sets?(row: PickerItem): Record<string, unknown>
  /** When the user can't change the field. */
  closed?(record: Record<string, unknown>): boolean
  /** The control of a field that a module draws itself; it gets the form and its record. */
  component?: Component
  props?: Record<string, unknown>
}

export type Fields = Record<string, Field>
export type Values<F extends Fields> = { [K in keyof F]: F[K]['initial'] }

type Options<V> = Partial<Omit<Field<V>, 'kind' | 'label'>>

const field =
  <V>(kind: Field['kind'], initial: V) =>
  (label: string, options: Options<V> = {}): Field<V> => ({ kind, label, initial, saved: true, ...options })

export const text = field('text', '')
/** A text of several lines. */
export const area = field('area', '')
export const number = field<string | number>('number', '')
export const date = field('date', '')
export const datetime = field('datetime', '')
export const choice = field('choice', '')
/** A value that is chosen on a page of its own. */
export const picked = (label: string, picking: Picking, options: Options<string | number> = {}) =>
  field<string | number>('picked', '')(label, { picking, ...options })
/** A value that the user reads and does not type. */
export const shown = field<string | number>('shown', '')
/** A value without a place on the screen. */
export const kept = <V>(initial: V, options: Options<V> = {}): Field<V> => field('kept', initial)('', options)
/** A field that a module draws itself. */
export const own = <V>(component: Component, initial: V, options: Options<V> = {}): Field<V> =>
  field('own', initial)('', { component, ...options })

export const isEmpty = (value: unknown) => value === '' || value === null || value === undefined

export const initialValues = <F extends Fields>(fields: F): Values<F> =>
  Object.fromEntries(Object.entries(fields).map(([name, { initial }]) => [name, initial])) as Values<F>

/** The values of the fields that belong to the record, in the order given or else in that of the fields. */
export function savedValues(
  fields: Fields,
  values: Record<string, unknown>,
  order: readonly string[] = Object.keys(fields).filter((name) => fields[name]?.saved),
): Record<string, unknown> {
  return Object.fromEntries(order.map((name) => [name, values[name]]))
}
