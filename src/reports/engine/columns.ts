import { Big } from 'big.js'
import type { Row } from '../../core/api/answers'
import { formatDate } from '../../core/utils/dates'
import { isEmpty, textOf } from '../../core/utils/values'

export interface Column {
  label: string
  /** Formats a value; by default it is shown as received. */
  format?(value: unknown, row: Row): string
  /** Numbers are right-aligned. */
  type?: 'number'
  /** Colors a value green or red. */
  tone?(value: unknown): 'good' | 'bad' | undefined
  /** Whether the table view hides it initially. */
  hidden?: boolean
  /** Minimum width in the table view, in characters. */
  width?: number
}

/** Columns by row property; a string is shorthand for `{ label }`. */
export type Columns = Record<string, Column | string>

type Options = Partial<Omit<Column, 'label'>>

const isNumber = (value: unknown) => !isEmpty(value) && Number.isFinite(Number(value))

const numeric =
  (formatNumber: (value: number) => string) =>
  (label: string, options?: Options): Column => ({
    label,
    type: 'number',
    format: (value) => (isNumber(value) ? formatNumber(Number(value)) : textOf(value)),
    ...options,
  })

const grouped = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: 4 })
const cents = new Intl.NumberFormat('zh-CN', { minimumFractionDigits: 2, maximumFractionDigits: 4 })

export const quantity = numeric(grouped.format)
export const amount = numeric(cents.format)

export const percent = numeric((value) => `${value}%`)

/** A fraction, shown as a percentage. */
export const ratio = numeric((value) => `${new Big(value).times(100).toString()}%`)

/** A signed amount: green if positive, red if negative. */
export const growth = (label: string, options?: Options) =>
  numeric((value) => `${value > 0 ? '+' : ''}${cents.format(value)}`)(label, {
    tone: (value) => (Number(value) < 0 ? 'bad' : Number(value) > 0 ? 'good' : undefined),
    ...options,
  })

const dated =
  (pattern: string) =>
  (label: string, options?: Options): Column => ({
    label,
    format: (value) => formatDate(textOf(value), pattern),
    ...options,
  })

export const date = dated('yyyy-MM-dd')
export const clock = dated('hh:mm')
export const time = dated('yyyy-MM-dd hh:mm')

/** Shows `yes` for 1 and `no` for any other value. */
export const flag = (label: string, yes: string, no: string): Column => ({
  label,
  format: (value) => (Number(value) === 1 ? yes : no),
  tone: (value) => (Number(value) === 1 ? 'good' : 'bad'),
})

export type NamedColumn = Column & { name: string }

const isKey = (name: string) => /_ids?$/i.test(name)

/** The declared columns that occur in the rows, followed by all undeclared ones except keys. */
export function columnsOf(declared: Columns, rows: readonly Row[], isFixed = false): NamedColumn[] {
  const received = new Set<string>()
  for (const row of rows) for (const name in row) received.add(name)
  const expected = Object.entries(declared)
    .map(([name, column]): NamedColumn => ({
      name,
      ...(typeof column === 'string' ? { label: column } : column),
    }))
    .filter(({ name }) => received.has(name))
  if (isFixed) return expected
  const others = [...received]
    .filter((name) => !(name in declared) && !isKey(name))
    .map((name): NamedColumn => ({
      name,
      label: name,
      type: rows.some((row) => typeof row[name] === 'number') ? 'number' : undefined,
    }))
  return [...expected, ...others]
}

export const cellOf = ({ name, format, tone }: NamedColumn, row: Row) => ({
  text: format?.(row[name], row) ?? textOf(row[name]),
  tone: tone?.(row[name]),
})
