import { Big } from 'big.js'
import type { Row } from '../../core/answers'
import { formatDate } from '../../core/dates'
import { isEmpty, textOf } from '../../core/values'

/** One value of a report's rows. */
export interface Column {
  label: string
  /** How a value reads; by default as it came. */
  reads?(value: unknown, row: Row): string
  /** Numbers stand aligned; a place can be looked up on a map; a phone number can be called. */
  is?: 'number' | 'place' | 'phone'
  /** What a reader should see at a glance. */
  tone?(value: unknown, row: Row): 'good' | 'bad' | undefined
  /** Whether its sum stands above the rows. */
  summed?: boolean
  /** How many characters wide it is in a table, at the least. */
  width?: number
}

/** Columns by their names in the rows; a text is a label. */
export type Columns = Record<string, Column | string>

type Options = Partial<Omit<Column, 'label'>>

const isNumber = (value: unknown) => !isEmpty(value) && Number.isFinite(Number(value))

const numeric =
  (writes: (value: number) => string) =>
  (label: string, options?: Options): Column => ({
    label,
    is: 'number',
    reads: (value) => (isNumber(value) ? writes(Number(value)) : textOf(value)),
    ...options,
  })

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 4 })
const cents = new Intl.NumberFormat('zh-CN', { minimumFractionDigits: 2, maximumFractionDigits: 4 })

export const quantity = numeric(grouped.format)
export const amount = numeric(cents.format)

export const percent = numeric((value) => `${value}%`)

/** A part of 1, in percent. */
export const ratio = numeric((value) => `${new Big(value).times(100).toString()}%`)

/** An amount that can have grown or shrunk. */
export const growth = (label: string, options?: Options) =>
  numeric((value) => `${value > 0 ? '+' : ''}${cents.format(value)}`)(label, {
    tone: (value) => (Number(value) < 0 ? 'bad' : Number(value) > 0 ? 'good' : undefined),
    ...options,
  })

const dated =
  (pattern: string) =>
  (label: string, options?: Options): Column => ({
    label,
    reads: (value) => formatDate(textOf(value), pattern),
    ...options,
  })

export const date = dated('yyyy-MM-dd')
export const clock = dated('hh:mm')
export const time = dated('yyyy-MM-dd hh:mm')

export const place = (label: string): Column => ({ label, is: 'place' })

/** A value that is 1 or something else. */
export const flag = (label: string, yes: string, no: string): Column => ({
  label,
  reads: (value) => (Number(value) === 1 ? yes : no),
  tone: (value) => (Number(value) === 1 ? 'good' : 'bad'),
})

export type NamedColumn = Column & { name: string }

/** The columns of some rows. Should a server's rows lack most of the expected ones, theirs are shown under their names. */
export function columnsOf(shows: Columns, [first = shows]: readonly Row[]): NamedColumn[] {
  const expected = Object.entries(shows)
  const found = expected.filter(([name]) => name in first)
  const others = Object.keys(first).filter((name) => !(name in shows) && !/_ids?$/.test(name))
  const columns =
    found.length * 2 < expected.length ? [...found, ...others.map((name) => [name, name] as const)] : expected
  return columns.map(([name, column]) => ({
    name,
    ...(typeof column === 'string' ? { label: column } : column),
  }))
}

export const cellOf = ({ name, reads, tone }: NamedColumn, row: Row) => ({
  text: reads?.(row[name], row) ?? textOf(row[name]),
  tone: tone?.(row[name], row),
})

/** Figures don't wrap, so their column in a table makes room for the largest, with sign and padding. */
export function widthOf(column: NamedColumn, rows: readonly Row[]): number {
  const { name, is, width = is === 'number' ? 7.5 : 7 } = column
  if (is !== 'number') return width
  const size = (row: Row) => Math.abs(Number(row[name])) || 0
  const largest = rows.reduce((one, other) => (size(other) > size(one) ? other : one), {})
  return Math.max(width, cellOf(column, largest).text.length * 0.55 + 1.5)
}
