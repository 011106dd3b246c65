import { rowsOf, type Row } from './answers'
import { answerOf, type Office, type OfficeUrl } from './office'
import { functionCall, type Parameter, type TypeName } from './procedures'

export type Condition = readonly [
  column: string,
  comparison: '=' | '<>' | '<=' | '>=' | 'in' | 'IN' | 'Contains',
  value: unknown,
  type: TypeName,
]

/** The request for the rows of a server table that meet all conditions. */
export const tableQuery = (TableName: string, conditions: readonly Condition[]) => ({
  TableName,
  SQLQueryFields: conditions.map(([FieldName, OP, Value, FieldType]) => ({
    FieldName,
    OP,
    Value,
    FieldType,
  })),
})

async function rowsAt(office: Office, url: OfficeUrl, request: unknown): Promise<Row[] | undefined> {
  const answer = await answerOf(await office.newauth(url, request), { first: 'errorMsgTxt' })
  return answer && rowsOf(answer)
}

/** The rows of a server table; nothing when they were not to be had, which the user is told. */
export const rowsWhere = (office: Office, table: string, conditions: readonly Condition[]) =>
  rowsAt(office, 'listquery_url', tableQuery(table, conditions))

/** The same for the rows of a server function. */
export const rowsFrom = (office: Office, url: OfficeUrl, name: string, parameters: readonly Parameter[]) =>
  rowsAt(office, url, functionCall(name, parameters))
