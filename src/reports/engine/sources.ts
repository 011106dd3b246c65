import { rowOf, type Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { callController, listAnswer } from '../../core/legacy/server'
import type { ApiClient, ApiUrl } from '../../core/api/apiClient'
import type { TypeName } from '../../core/api/procedures'
import { callFunction, tableQuery, type Condition } from '../../core/api/queries'
import type { Outcome } from '../../core/api/transport'

/** `state` merges the page's extras, the initial values and the criteria chosen last. */
export interface ReportContext {
  api: ApiClient
  state: Row
}

export type Source = (context: ReportContext) => Promise<Outcome>

/** A parameter's type, optionally with a state key or getter for its value (by default its own name). */
type Parameter = TypeName | readonly [TypeName, string | ((state: Row) => unknown)]

const parametersOf = (parameters: Record<string, Parameter>, state: Row) =>
  Object.entries(parameters).map(([name, parameter]) => {
    const [type, from] = Array.isArray(parameter) ? parameter : [parameter, name]
    return [name, type, typeof from === 'function' ? from(state) : state[from]] as const
  })

/** Calls a server function. The order of the parameters matters. */
export const fromFunction =
  (url: ApiUrl, name: string, parameters: Record<string, Parameter>): Source =>
  ({ api, state }) =>
    callFunction(api, url, name, parametersOf(parameters, state))

export const fromTable =
  (table: string, conditions: (state: Row) => readonly Condition[]): Source =>
  ({ api, state }) =>
    api.newauth('listquery_url', tableQuery(table, conditions(state)))

/** Picks values in order; `in_day:in_day1` returns `in_day1` under the name `in_day`. */
export const renamed = (row: Row, names: readonly string[]): Row =>
  Object.fromEntries(
    names.map((name) => name.split(':')).map(([name = '', from = name]) => [name, row[from]]),
  )

/** Calls an action of a legacy controller with the named state values. */
export const fromController =
  (controller: string, member: string, names: readonly string[]): Source =>
  ({ state }) =>
    callController(controller, member, renamed(state, names), { accepts: listAnswer })

export const noUser = '获取用户信息失败！'

/** A `loadInitial` that puts the signed-in user into the state. */
export async function loadUser({ api }: ReportContext): Promise<Row | undefined> {
  const found = await signedInUser(api)
  return found && { ...found }
}

/** Fetches the signed-in user before each request and adds them to the source's state. */
export const withUser =
  (source: Source): Source =>
  async ({ api, state }) => {
    const outcome = await api.newauth('getuserinfo_url')
    if (outcome.is !== 'accepted') return outcome
    const found = rowOf(outcome.answer)
    return found
      ? source({ api, state: { ...state, ...found } })
      : { is: 'refused', answer: { errorMsg: noUser } }
  }
