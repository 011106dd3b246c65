import { refuse } from './responses'

export type Value = string | number | boolean | null
export type Row = Record<string, Value>

export interface Condition {
  FieldName: string
  OP: string
  Value: string | number
}

export interface Order {
  OrderColName: string
  ASC: boolean
}

type Comparison = (cell: Value, operand: string | number) => boolean

/** A number and its text are the same value, as in a typed column. */
export const same: Comparison = (cell, operand) => String(cell ?? '') === String(operand)

function order(a: Value, b: Value): number {
  const difference = Number(a) - Number(b)
  if (!Number.isNaN(difference)) return difference
  return String(a) < String(b) ? -1 : Number(String(a) > String(b))
}

/** A page that lost its key sends none or 0, and must not reach another row. */
function keyed(table: string, column: string, value: Value | undefined): string {
  const key = String(value ?? '')
  return key === '' || key === '0' ? refuse(`${table} 的 ${column} 没有值`) : key
}

const isFilled = (cell: Value) => cell !== null && cell !== ''

const comparisons: Record<string, Comparison> = {
  '=': same,
  '<>': (cell, operand) => !same(cell, operand),
  in: (cell, operand) => isFilled(cell) && String(operand).split(',').includes(String(cell)),
  contains: (cell, operand) => String(cell ?? '').includes(String(operand)),
  '<=': (cell, operand) => isFilled(cell) && order(cell, operand) <= 0,
  '>=': (cell, operand) => isFilled(cell) && order(cell, operand) >= 0,
}

/** A stable hash below one million. */
export const hashOf = (name: string) =>
  name.split('').reduce((number, letter) => (number * 131 + letter.charCodeAt(0)) % 999_983, 0)

/** Departments, employees and posts get four-digit keys. */
const initialKeys: Record<string, number> = { dep_id: 1000, employee_id: 2000, station_id: 3000 }

/** The in-memory database. A table is created on first use. */
export class Tables {
  private readonly tables = new Map<string, Row[]>()
  private readonly lastKeys = new Map<string, number>()

  /** Views: tables computed on every read. */
  readonly views = new Map<string, () => Row[]>()

  rows(table: string): Row[] {
    const view = this.views.get(table)
    if (view) return view()
    const rows = this.tables.get(table) ?? []
    this.tables.set(table, rows)
    return rows
  }

  /** Each key column has its own sequence, so adding a table shifts no other keys. */
  nextKey(column: string): number {
    const key = (this.lastKeys.get(column) ?? initialKeys[column] ?? (10 + (hashOf(column) % 990)) * 1000) + 1
    this.lastKeys.set(column, key)
    return key
  }

  /** As in a real table, all rows have the same columns, and null where nothing was given. */
  insert(table: string, key: string, values: Row): Row {
    const rows = this.rows(table)
    const row: Row = { ...values, [key]: this.nextKey(key) }
    const [first = {}] = rows
    for (const column of Object.keys(first)) row[column] ??= null
    for (const column of Object.keys(row))
      if (!(column in first)) for (const other of rows) other[column] ??= null
    rows.push(row)
    return row
  }

  find(table: string, column: string, value: string | number): Row | undefined {
    return this.rows(table).find((row) => same(row[column] ?? null, value))
  }

  /** Like `find`, but refuses the request if there is no such row. */
  get(table: string, column: string, value: Value | undefined): Row {
    const key = keyed(table, column, value)
    return this.find(table, column, key) ?? refuse(`表 ${table} 没有 ${column} 为 ${key} 的记录`)
  }

  remove(table: string, column: string, value: string | number): void {
    keyed(table, column, value)
    const kept = this.rows(table).filter((row) => !same(row[column] ?? null, value))
    this.tables.set(table, kept)
  }

  select(table: string, conditions: Condition[], orders: Order[] = []): Row[] {
    const tests = conditions.map(({ FieldName, OP, Value }) => {
      this.checkColumn(table, FieldName)
      const compare = comparisons[OP.toLowerCase()] ?? refuse(`不支持的比较符“${OP}”`)
      return (row: Row) => compare(row[FieldName] ?? null, Value)
    })
    for (const { OrderColName } of orders) this.checkColumn(table, OrderColName)
    const found = this.rows(table).filter((row) => tests.every((test) => test(row)))
    return found.sort((a, b) => {
      for (const { OrderColName, ASC } of orders) {
        const difference = order(a[OrderColName] ?? null, b[OrderColName] ?? null)
        if (difference) return ASC ? difference : -difference
      }
      return 0
    })
  }

  /** A misspelt column would find nothing and look like an empty list. */
  checkColumn(table: string, column: string): void {
    const rows = this.rows(table)
    if (rows.length && !rows.some((row) => column in row)) refuse(`表 ${table} 没有字段 ${column}`)
  }
}

/** Some columns of rows, as a select list gives them; those that a row lacks are null. */
export const select = (rows: readonly Row[], columns: string): Row[] =>
  rows.map((row) => Object.fromEntries(columns.split(/\s+/).map((name) => [name, row[name] ?? null])))
