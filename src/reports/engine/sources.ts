import { rowOf, type Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { callController, listAnswer } from '../../core/legacy/server'
import type { ApiClient } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'

/** `state` merges the page's extras, the initial values and the criteria chosen last. */
export interface ReportContext {
  api: ApiClient
  state: Row
}

export type Source = (context: ReportContext) => Promise<Outcome>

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
