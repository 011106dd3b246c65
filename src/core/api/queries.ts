import { listOf, rowsOf, type Row } from './answers'
import { acceptedOrAlert, answerOrAlert, type ApiClient, type ApiUrl } from './apiClient'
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

async function rowsOrAlert(api: ApiClient, url: ApiUrl, request: unknown): Promise<Row[] | undefined> {
  const answer = await answerOrAlert(await api.newauth(url, request), { prefer: 'errorMsgTxt' })
  return answer && rowsOf(answer)
}

/** Fetches the rows of a server table. On failure, shows the error and returns undefined. */
export const rowsWhere = (api: ApiClient, table: string, conditions: readonly Condition[]) =>
  rowsOrAlert(api, 'listquery_url', tableQuery(table, conditions))

/** Like `rowsWhere`, for the rows of a server function. */
export const rowsFrom = (api: ApiClient, url: ApiUrl, name: string, parameters: readonly Parameter[]) =>
  rowsOrAlert(api, url, functionCall(name, parameters))

/** Calls a server function at one of the addresses that run them. */
export const callFunction = (api: ApiClient, url: ApiUrl, name: string, parameters: readonly Parameter[]) =>
  api.newauth(url, functionCall(name, parameters))

/** Like `rowsFrom`, but a refusal raises no alert: for lists that show a failed load themselves. */
export async function fetchRows(api: ApiClient, url: ApiUrl, name: string, parameters: readonly Parameter[]) {
  const outcome = await callFunction(api, url, name, parameters)
  return outcome.is === 'accepted' ? listOf(outcome.answer) : undefined
}

/** Calls a stored procedure, which answers with out parameters instead of rows. */
export const callProcedure = (api: ApiClient, name: string, parameters: readonly Parameter[]) =>
  callFunction(api, 'funcnonequery_url', name, parameters)

/** Calls a stored procedure and tells whether it was accepted; a refusal is shown. */
export const runProcedure = async (api: ApiClient, name: string, parameters: readonly Parameter[]) =>
  acceptedOrAlert(await callProcedure(api, name, parameters), { prefer: 'errorMsgTxt' })
