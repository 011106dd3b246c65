import { toast } from '../../platform/dialogs'
import { storage, stored } from '../../platform/storage'
import { isAccepted, type Answer } from '../api/answers'
import { leadToLogin } from '../auth/entrance'
import { legacyServer, leaveLegacyServer, typedLogin, type TokenRecord } from '../auth/logins'
import { errorReporter } from '../api/networkErrors'
import { isDisplaced, ownRecords } from '../auth/owner'
import { getSettings } from '../settings'
import { acceptedRow, reportLost, send, type Outcome, type ServerRequest } from '../api/transport'

/** Access to the legacy server, which has its own address and its own login. */

/** The signed-in user on the legacy server. */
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

/** Switches to another server, and drops the previous one's token and user. */
export function setServerUrl(url: string) {
  storage.set('$serverurl', JSON.stringify({ url: url.replace(/\/+$/, '') }))
  leaveLegacyServer()
}

const storedLogin = () => ownRecords.get<TokenRecord>(legacyServer.token)
const currentAccount = () => ownRecords.get<string>(legacyServer.account)
const headerOf = (login?: TokenRecord) => login && `${login.token_type} ${login.access_token}`

/** Changes whenever somebody signs in or out. */
const sessionKey = () => JSON.stringify([currentAccount(), storedLogin()])

/** A new token, or why there is none: the user must sign in again ('ended'), or the network failed ('lost'). */
type Renewal = TokenRecord | 'ended' | 'lost'

async function grant(fields: Record<string, string>): Promise<Renewal> {
  const body = new URLSearchParams({ ...fields, client_id: getSettings().common.token_client_id })
  const url = `${getServerUrl()}/WebAPI/token`
  const outcome = await send({ url, body }, (answer) => Boolean((answer as TokenRecord).access_token))
  if (outcome.is === 'accepted') return outcome.answer as TokenRecord
  return outcome.is === 'lost' && outcome.status === 400 ? 'ended' : 'lost'
}

/** Gets a new token with the refresh token, or else with the credentials that the user typed. */
async function renew(before: string): Promise<Renewal> {
  const [refresh_token, credentials] = [storedLogin()?.refresh_token, typedLogin()]
  const refreshed = refresh_token ? await grant({ grant_type: 'refresh_token', refresh_token }) : 'ended'
  const byPassword = refreshed === 'ended' && credentials && credentials.username === currentAccount()
  const renewal = byPassword ? await grant({ ...credentials, grant_type: 'password' }) : refreshed
  if (renewal === 'lost' || sessionKey() !== before) return 'lost'
  if (renewal !== 'ended') ownRecords.set(legacyServer.token, renewal)
  // A refused password is not tried again, which could get the account locked.
  else if (byPassword) leaveLegacyServer()
  else ownRecords.remove(legacyServer.token)
  return renewal
}

let renewing: { session: string; renewal: Promise<Renewal> } | undefined

/** One renewal serves all requests that wait for it. */
async function renewOnce(): Promise<Renewal> {
  const session = sessionKey()
  const shared = renewing?.session === session ? renewing : (renewing = { session, renewal: renew(session) })
  return shared.renewal.finally(() => renewing === shared && (renewing = undefined))
}

/** A user who is signed out, or unknown to this server, gains nothing by being sent to the login. */
const hasNoAccount = () => !storedLogin() && !currentAccount() && !isDisplaced()

/** The Authorization header, renewing the token if necessary; undefined if there is no valid token. */
export async function legacyAuthorization({ quiet = false } = {}): Promise<string | undefined> {
  const report = errorReporter()
  const login = storedLogin()
  if (Date.parse(login?.['.expires'] ?? '') - Date.now() > 60_000) return headerOf(login)
  if (hasNoAccount()) return undefined
  const renewal = await renewOnce()
  if (typeof renewal === 'object') return headerOf(renewal)
  if (quiet) return undefined
  if (renewal === 'ended') leadToLogin()
  else reportLost({ is: 'lost', status: 0 }, report)
}

interface Options extends Pick<ServerRequest, 'allowsBlank'> {
  method?: 'GET' | 'POST'
  accepts?: (answer: Answer) => boolean
  /** For background requests: failures are not shown. */
  quiet?: boolean
}

/** Sends an authorized request to a path below the API root. A lost request is reported here. */
export async function auth(
  path: string,
  data: unknown,
  { method = 'POST', accepts = isAccepted, quiet = false, allowsBlank }: Options = {},
): Promise<Outcome> {
  const report = errorReporter()
  const authorization = await legacyAuthorization({ quiet })
  if (!authorization) return { is: 'lost', status: 401 }
  const query = method === 'GET' ? `?${new URLSearchParams(data as Record<string, string>)}` : ''
  const url = `${getServerUrl()}/WebAPI/api/${path}${query}`
  const outcome = await send({ url, method, body: data, authorization, allowsBlank }, accepts)
  if (quiet) return outcome
  if (outcome.is !== 'lost' || outcome.status !== 401) return reportLost(outcome, report)
  // A late 401 must not end a session that was started since.
  if (headerOf(storedLogin()) !== authorization) return outcome
  ownRecords.remove(legacyServer.token)
  leadToLogin()
  return outcome
}

/** Calls a method of a module's controller. The setting `controller_path` is the URL template. */
export function callController(
  controller: string,
  member: string,
  data: unknown,
  options?: Options,
): Promise<Outcome> {
  const { controller_path } = getSettings().common
  return auth(controller_path.replace('{controller}', controller).replace('{member}', member), data, options)
}

/** Accepts any response, for lists that come without an envelope. */
export const anyAnswer = () => true

/** Accepts a bare list or a successful envelope. */
export const listAnswer = (answer: Answer) => Array.isArray(answer) || isAccepted(answer)

/** The signed-in user, cached after the first request; undefined on failure. */
export async function getMyInfo(): Promise<LegacyUser | undefined> {
  const cached = ownRecords.get<LegacyUser>(legacyServer.user)
  if (cached) return cached
  if (hasNoAccount()) return void toast('获取用户信息失败！')
  const outcome = await auth('Common/GetMyInfo', {}, { method: 'GET' })
  // A lost request has been reported, with its cause.
  if (outcome.is === 'lost') return
  const user = acceptedRow(outcome)
  if (!user) return void toast('获取用户信息失败！')
  ownRecords.set(legacyServer.user, user)
  return user as unknown as LegacyUser
}
