import type { Row } from './answers'

/** A parameter of a server function, which takes its parameters in an order of its own. */
export type Parameter = readonly [
  name: string,
  type: 'integer' | 'int' | 'decimal' | 'varchar' | 'text' | 'date' | 'datetime',
  value: unknown,
]

/** Parameters that carry columns of a row, and are named after them. */
export const ofColumns = (columns: Readonly<Record<string, Parameter[1]>>, row: Row): Parameter[] =>
  Object.entries(columns).map(([column, type]) => [`in_${column}`, type, row[column] ?? ''])

export const typed = (parameters: readonly Parameter[]) =>
  parameters.map(([FieldName, DBType, FieldValue]) => ({ FieldName, DBType, FieldValue }))

/** The call of a server function. */
export const functionCall = (FuncName: string, parameters: readonly Parameter[]) => ({
  FuncName,
  FucParms: typed(parameters),
})
