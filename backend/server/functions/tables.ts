import { timeText } from '../dates'
import { authorship } from '../people'
import { refuse } from '../responses'
import type { Call } from '../service'
import type { Row } from '../tables'
import type { Parameters, ServerFunction, Values } from './function'

const columnOf = (parameter: string) => parameter.trim().replace(/^in_/, '')

/** The row that parameters carry: `in_memo` is the column `memo`. */
export const columnsOf = (values: Values): Row =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [columnOf(name), value]))

interface WriteOptions {
  /** The table's key, where it isn't called after the table. */
  key?: string
  /** The page fetches the key of a new row beforehand; otherwise it sends 0. */
  isKeyDrawn?: boolean
  /** Called with the written row; may return further out parameters. */
  afterWrite?: (row: Row, call: Call) => Row | void
}

/** A procedure that inserts or updates the row that its parameters carry. It answers the key as `out_<key>`. */
export function tableProcedure(
  table: string,
  parameters: Parameters,
  { key = `${table}_id`, isKeyDrawn = false, afterWrite }: WriteOptions = {},
): ServerFunction {
  if (!Object.keys(parameters).map(columnOf).includes(key))
    throw new Error(`No parameter carries ${table}.${key}`)

  function write({ [key]: id, ...columns }: Row, { tables, user }: Call): Row {
    const author = authorship(user)
    // Pages leave the author for the server to fill in.
    for (const column of Object.keys(author)) if (!columns[column]) delete columns[column]
    const fresh = { ...author, make_date: timeText(new Date()), ...columns }
    if (!Number(id))
      return isKeyDrawn ? refuse(`${table} 的 ${key} 没有值`) : tables.insert(table, key, fresh)
    if (isKeyDrawn && !tables.find(table, key, Number(id)))
      tables.rows(table).push({ ...fresh, [key]: Number(id) })
    return Object.assign(tables.get(table, key, id), columns)
  }

  return {
    parameters,
    answer(values, call) {
      const row = write(columnsOf(values), call)
      return { out_result: 1, [`out_${key}`]: row[key], ...afterWrite?.(row, call) }
    },
  }
}

/** The column that a parameter is compared with, and how. */
type Filter = [column: string, OP: '=' | 'in' | 'contains' | '<=' | '>='] | 'ignored'

/**
 * A function that lists the rows of a table. A parameter must equal the column that it is named after,
 * unless it has a filter of its own; an empty text asks for all.
 */
export function tableRows<const Declared extends Parameters>(
  table: string,
  parameters: Declared,
  filters: { [Name in keyof Declared]?: Filter } = {},
): ServerFunction {
  return {
    parameters,
    answer(values, { tables }) {
      const conditions = Object.entries(values).flatMap(([name, Value]) => {
        const filter: Filter = filters[name] ?? [columnOf(name), '=']
        return filter === 'ignored' || Value === '' ? [] : { FieldName: filter[0], OP: filter[1], Value }
      })
      return tables.select(table, conditions)
    },
  }
}
