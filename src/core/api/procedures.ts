import type { Row } from './answers'

/**
 * A type as `views` calls it; the other page set has names of its own for some.
 * What is `spelt` travels to the letter, since the firm's servers have got used to some odd names, and to none.
 */
export type TypeName =
  'integer' | 'int' | 'decimal' | 'varchar' | 'text' | 'date' | 'datetime' | { rawType: string | undefined }

export const rawType = (name?: string): TypeName => ({ rawType: name })

/** A parameter of a server function, which takes its parameters in an order of its own. */
export type Parameter = readonly [name: string, type: TypeName, value: unknown]

/** Parameters that carry columns of a row, and are named after them. A null that was read goes back as it came. */
export const ofColumns = (columns: Readonly<Record<string, TypeName>>, row: Row): Parameter[] =>
  Object.entries(columns).map(([column, type]) => [
    `in_${column}`,
    type,
    row[column] === undefined ? '' : row[column],
  ])

export const typed = (parameters: readonly Parameter[]) =>
  parameters.map(([FieldName, DBType, FieldValue]) => ({ FieldName, DBType, FieldValue }))

/** The call of a server function. */
export const functionCall = (FuncName: string, parameters: readonly Parameter[]) => ({
  FuncName,
  FucParms: typed(parameters),
})
