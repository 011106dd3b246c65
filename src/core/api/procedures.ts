import type { Row } from './answers'

/**
 * A parameter type as `views` names it; some are translated for the other page set. A `rawType` is sent
 * verbatim, because some server functions expect an odd type name, or none.
 */
export type TypeName =
  'integer' | 'int' | 'decimal' | 'varchar' | 'text' | 'date' | 'datetime' | { rawType: string | undefined }

export const rawType = (name?: string): TypeName => ({ rawType: name })

/** A parameter of a server function. Order matters. */
export type Parameter = readonly [name: string, type: TypeName, value: unknown]

/** One `in_<column>` parameter for each column of a row. Undefined is sent as '', null stays null. */
export const ofColumns = (columns: Readonly<Record<string, TypeName>>, row: Row): Parameter[] =>
  Object.entries(columns).map(([column, type]) => [
    `in_${column}`,
    type,
    row[column] === undefined ? '' : row[column],
  ])

/** Servers store a count as "12.00", but refuse that for an integer. Cut as text, a long key keeps its digits. */
const wholeNumber = (value: unknown) =>
  typeof value === 'string' ? value.replace(/^(-?\d+)\.0+$/, '$1') : value

export const typed = (parameters: readonly Parameter[]) =>
  parameters.map(([FieldName, DBType, value]) => ({
    FieldName,
    DBType,
    FieldValue: DBType === 'integer' || DBType === 'int' ? wholeNumber(value) : value,
  }))

/** The request body that calls a server function. */
export const functionCall = (FuncName: string, parameters: readonly Parameter[]) => ({
  FuncName,
  FucParms: typed(parameters),
})
