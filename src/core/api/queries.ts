import { rowsOf, type Row } from './answers'
import { answerOf, type ApiClient, type ApiUrl } from './apiClient'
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

async function fetchRows(api: ApiClient, url: ApiUrl, request: unknown): Promise<Row[] | undefined> {
  const answer = await answerOf(await api.newauth(url, request), { prefer: 'errorMsgTxt' })
  return answer && rowsOf(answer)
}

/** Fetches the rows of a server table. On failure, shows the error and returns undefined. */
export const rowsWhere = (api: ApiClient, table: string, conditions: readonly Condition[]) =>
  fetchRows(api, 'listquery_url', tableQuery(table, conditions))

/** Like `rowsWhere`, for the rows of a server function. */
export const rowsFrom = (api: ApiClient, url: ApiUrl, name: string, parameters: readonly Parameter[]) =>
  fetchRows(api, url, functionCall(name, parameters))
