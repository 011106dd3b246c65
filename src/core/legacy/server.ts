import { toast } from '../../platform/dialogs'
import { storage, stored } from '../../platform/storage'
import { isAccepted, rowOf, type Answer } from '../api/answers'
import { leadToLogin } from '../auth/entrance'
import { legacyServer, leaveLegacyServer, typedLogin, type TokenRecord } from '../auth/logins'
import { errorReporter } from '../api/networkErrors'
import { isDisplaced, ownRecords } from '../auth/owner'
import { getSettings } from '../settings'
import { reportLost, send, type Outcome } from '../api/transport'

/** The first generation's server, which has an address and a login of its own. */

/** The signed-in user as this server knows him. */
export interface LegacyUser {
  userID: string | number
  userChnName: string
  deptID: string | number
  deptCode: string
  deptName: string
  stationID: string | number
  stationName: string
  /** The user's posts, as one text for server functions. */
  stationString: string
  curUserStations: string
}

export const getServerUrl = () =>
  stored<{ url: string }>('$serverurl')?.url ?? getSettings().common.default_serverurl

/** Names another server; the login and the user of the former one mean nothing to it. */
export function setServerUrl(url: string) {
  storage.set('$serverurl', JSON.stringify({ url: url.replace(/\/+$/, '') }))
  leaveLegacyServer()
}

const storedLogin = () => ownRecords.get<TokenRecord>(legacyServer.token)
const dueAccount = () => ownRecords.get<string>(legacyServer.account)
const headerOf = (login?: TokenRecord) => login && `${login.token_type} ${login.access_token}`

/** Changes whenever somebody signs in or out. */
const standing = () => JSON.stringify([dueAccount(), storedLogin()])

/** A new login, or why there is none: only the user's next login can bring one, or the network failed. */
type Renewal = TokenRecord | 'ended' | 'lost'

async function grant(fields: Record<string, string>): Promise<Renewal> {
  const body = new URLSearchParams({ ...fields, client_id: getSettings().common.token_client_id })
  const url = `${getServerUrl()}/WebAPI/token`
  const outcome = await send({ url, body }, (answer) => Boolean((answer as TokenRecord).access_token))
  if (outcome.is === 'accepted') return outcome.answer as TokenRecord
  return outcome.is === 'lost' && outcome.status === 400 ? 'ended' : 'lost'
}

/** Gets a login by this server's own refresh token, or else by what the user signed in with. */
async function renew(before: string): Promise<Renewal> {
  const [refresh_token, typed] = [storedLogin()?.refresh_token, typedLogin()]
  const refreshed = refresh_token ? await grant({ grant_type: 'refresh_token', refresh_token }) : 'ended'
  const byPassword = refreshed === 'ended' && typed && typed.username === dueAccount()
  const renewal = byPassword ? await grant({ ...typed, grant_type: 'password' }) : refreshed
  if (renewal === 'lost' || standing() !== before) return 'lost'
  if (renewal !== 'ended') ownRecords.set(legacyServer.token, renewal)
  // A refused password is not tried again, which could get the account locked.
  else if (byPassword) leaveLegacyServer()
  else ownRecords.remove(legacyServer.token)
  return renewal
}

let renewing: { of: string; renewal: Promise<Renewal> } | undefined

/** One renewal serves all requests that wait for it. */
async function renewOnce(): Promise<Renewal> {
  const of = standing()
  const shared = renewing?.of === of ? renewing : (renewing = { of, renewal: renew(of) })
  return shared.renewal.finally(() => renewing === shared && (renewing = undefined))
}

/** Who is signed out, or unknown to this server, gains nothing by being sent to the login. */
const hasNoAccount = () => !storedLogin() && !dueAccount() && !isDisplaced()

/** The header with which requests prove who sends them; nothing when no login is to be had. */
export async function legacyAuthorization({ quiet = false } = {}): Promise<string | undefined> {
  const login = storedLogin()
  if (Date.parse(login?.['.expires'] ?? '') - Date.now() > 60_000) return headerOf(login)
  if (hasNoAccount()) return undefined
  const renewal = await renewOnce()
  if (typeof renewal === 'object') return headerOf(renewal)
  if (quiet) return undefined
  if (renewal === 'ended') leadToLogin()
  else reportLost({ is: 'lost', status: 0 })
}

interface Options {
  method?: 'GET' | 'POST'
  accepts?: (answer: Answer) => boolean
  /** For what the app asks by itself: the user hears nothing of a failure. */
  quiet?: boolean
}

/** Sends a request to a path of this server, from its services' root on. A lost request is reported here. */
export async function auth(
  path: string,
  data: unknown,
  { method = 'POST', accepts = isAccepted, quiet = false }: Options = {},
): Promise<Outcome> {
  const report = errorReporter()
  const authorization = await legacyAuthorization({ quiet })
  if (!authorization) return { is: 'lost', status: 401 }
  const query = method === 'GET' ? `?${new URLSearchParams(data as Record<string, string>)}` : ''
  const url = `${getServerUrl()}/WebAPI/api/${path}${query}`
  const outcome = await send({ url, method, body: data, authorization }, accepts)
  if (quiet) return outcome
  if (outcome.is !== 'lost' || outcome.status !== 401) return reportLost(outcome, report)
  // A late answer says nothing about a login that was made since.
  if (headerOf(storedLogin()) !== authorization) return outcome
  ownRecords.remove(legacyServer.token)
  leadToLogin()
  return outcome
}

/** Calls a member of a module's controller; all controllers are addressed by one rule of the settings. */
export function callController(
  controller: string,
  member: string,
  data: unknown,
  options?: Options,
): Promise<Outcome> {
  const { controller_path } = getSettings().common
  return auth(controller_path.replace('{controller}', controller).replace('{member}', member), data, options)
}

/** Lists come without an envelope; any answer counts. */
export const anyAnswer = () => true

/** Where a list is asked for, only a refusal needs its envelope. */
export const listAnswer = (answer: Answer) => Array.isArray(answer) || isAccepted(answer)

/** The signed-in user; nothing when the server did not say who it is. */
export async function getMyInfo(): Promise<LegacyUser | undefined> {
  const known = ownRecords.get<LegacyUser>(legacyServer.user)
  if (known) return known
  if (hasNoAccount()) return void toast('获取用户信息失败！')
  const outcome = await auth('Common/GetMyInfo', {}, { method: 'GET' })
  // A lost request has been reported, with its cause.
  if (outcome.is === 'lost') return
  const user = outcome.is === 'accepted' && rowOf(outcome.answer)
  if (!user) return void toast('获取用户信息失败！')
  ownRecords.set(legacyServer.user, user)
  return user as unknown as LegacyUser
}
