import { toast } from '../platform/dialogs'
import { storage, stored } from '../platform/storage'
import { isAccepted, rowOf, type Answer } from './answers'
import { openLogin } from './entrance'
import { firstServer, getToken, leaveFirstServer, type TokenRecord } from './logins'
import { theSettings } from './settings'
import { reported, send, type Outcome } from './transport'

/** The first generation's server, which has an address and a login of its own. */

/** The signed-in user as this server knows him. */
export interface FirstUser {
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
  stored<{ url: string }>('$serverurl')?.url ?? theSettings().common.default_serverurl

/** Names another server; the login and the user of the former one mean nothing to it. */
export function setServerUrl(url: string) {
  storage.set('$serverurl', JSON.stringify({ url: url.replace(/\/+$/, '') }))
  leaveFirstServer()
}

/** The login, unless it ends within a minute. */
function usableLogin(now = Date.now()): TokenRecord | undefined {
  const login = stored<TokenRecord>(firstServer.token)
  return Date.parse(login?.['.expires'] ?? '') - now > 60_000 ? login : undefined
}

let renewing: Promise<Outcome> | undefined

/** Renews the login, once for all requests that wait for it. The app's own login opens this server too. */
function renewLogin(): Promise<Outcome> {
  renewing ??= renew().finally(() => (renewing = undefined))
  return renewing
}

const renewable = () => (stored<TokenRecord>(firstServer.token) ?? getToken())?.refresh_token ?? ''

async function renew(): Promise<Outcome> {
  const refresh_token = renewable()
  if (!refresh_token) return { is: 'lost', status: 401 }
  const { token_client_id: client_id } = theSettings().common
  const body = new URLSearchParams({ grant_type: 'refresh_token', client_id, refresh_token })
  const url = `${getServerUrl()}/WebAPI/token`
  const outcome = await send({ url, body }, (answer) => 'access_token' in answer)
  // Who signs out or in meanwhile must not be given the former user's login.
  if (outcome.is === 'accepted' && renewable() === refresh_token) {
    storage.set(firstServer.token, JSON.stringify(outcome.answer))
  }
  return outcome
}

/** Takes the user back to the login, since this server no longer knows him. */
function leadToLogin() {
  leaveFirstServer()
  toast('登录超时，请重新登录！')
  openLogin()
}

function renewalFailed(outcome: Outcome) {
  if (outcome.is === 'lost' && !(outcome.status >= 400 && outcome.status < 500)) reported(outcome)
  else leadToLogin()
}

/** The header with which requests prove who sends them; nothing when no login is to be had. */
export async function firstAuthorization({ quiet = false } = {}): Promise<string | undefined> {
  if (!usableLogin()) {
    const renewal = await renewLogin()
    if (renewal.is !== 'accepted' && !quiet) renewalFailed(renewal)
  }
  const login = usableLogin()
  return login && `${login.token_type} ${login.access_token}`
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
  const authorization = await firstAuthorization({ quiet })
  if (!authorization) return { is: 'lost', status: 401 }
  const query = method === 'GET' ? `?${new URLSearchParams(data as Record<string, string>)}` : ''
  const url = `${getServerUrl()}/WebAPI/api/${path}${query}`
  const outcome = await send({ url, method, body: data, authorization }, accepts)
  if (quiet) return outcome
  if (outcome.is !== 'lost' || outcome.status !== 401) return reported(outcome)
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
  const { controller_path } = theSettings().common
  return auth(controller_path.replace('{controller}', controller).replace('{member}', member), data, options)
}

/** Lists come without an envelope; any answer counts. */
export const anyAnswer = () => true

/** Where a list is asked for, only a refusal needs its envelope. */
export const listAnswer = (answer: Answer) => Array.isArray(answer) || isAccepted(answer)

/** The signed-in user; nothing when the server did not say who it is. */
export async function getMyInfo(): Promise<FirstUser | undefined> {
  const known = stored<FirstUser>(firstServer.user)
  if (known) return known
  const outcome = await auth('Common/GetMyInfo', {}, { method: 'GET' })
  // A lost request has been reported, with its cause.
  if (outcome.is === 'lost') return
  const user = outcome.is === 'accepted' && rowOf(outcome.answer)
  if (!user) return void toast('获取用户信息失败！')
  storage.set(firstServer.user, JSON.stringify(user))
  return user as unknown as FirstUser
}
