import type { Row } from './answers'
import type { ApiClient, ApiUrl } from './apiClient'
import type { TypeName } from './procedures'
import { callFunction, tableQuery, type Condition } from './queries'

/** Where the rows of a report or a picker come from. `state` has the values from which the request is built. */

interface Context {
  api: ApiClient
  state: Row
}

/** A parameter's type, optionally with a state key or getter for its value (by default its own name). */
type Parameter = TypeName | readonly [TypeName, string | ((state: Row) => unknown)]

const parametersOf = (parameters: Record<string, Parameter>, state: Row) =>
  Object.entries(parameters).map(([name, parameter]) => {
    const [type, from] = Array.isArray(parameter) ? parameter : [parameter, name]
    return [name, type, typeof from === 'function' ? from(state) : state[from]] as const
  })

/** Rows of a server function. The order of the parameters matters. */
export const fromFunction =
  (url: ApiUrl, name: string, parameters: Record<string, Parameter> = {}) =>
  ({ api, state }: Context) =>
    callFunction(api, url, name, parametersOf(parameters, state))

/** Rows of a table of the record service. */
export const fromTable =
  (table: string, conditions: (state: Row) => readonly Condition[] = () => []) =>
  ({ api, state }: Context) =>
    api.newauth('listquery_url', tableQuery(table, conditions(state)))
