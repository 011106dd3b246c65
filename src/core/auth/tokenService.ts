import { alert } from '../../platform/dialogs'
import { isAccepted, rowOf, type Answer } from '../api/answers'
import {
  admit,
  getNewToken248,
  getToken,
  setNewToken,
  setNewToken248,
  typedLogin,
  type TokenRecord,
} from './logins'
import type { ApiClient } from '../api/apiClient'
import { newUpdateUDID } from '../api/registration'
import { isUnconfirmed, reportLost, send, type Outcome } from '../api/transport'

/** The token service of a page set, which its own login page signs in to. */

/** The token in a response, with or without the envelope. */
const tokenOf = (answer: Answer) => (rowOf(answer) ?? answer) as TokenRecord & { expires_in?: number }

const hasToken = (answer: Answer) =>
  (answer.success === true || isAccepted(answer)) && Boolean(tokenOf(answer).access_token)

/** The token to store, with its expiry time added. */
function withExpiry(answer: Answer): TokenRecord {
  const login = tokenOf(answer)
  return { ...login, expiretime: String(new Date(Date.now() + Number(login.expires_in) * 1000)) }
}

export async function newlogin(api: ApiClient, UserName: string, Password: string): Promise<Outcome> {
  const { qellogin_url: url, client_id: ClientId, client_secret: ClientSecret } = api.settings
  const body = { UserName, Password, ClientId, ClientSecret, Scope: 'wfapi buzapi wfapi2' }
  const outcome = reportLost(await send({ url, body }, hasToken))
  if (outcome.is !== 'accepted') return outcome
  admit(UserName, Password)
  setNewToken(withExpiry(outcome.answer))
  if (api.name === 'views_wf2') void newUpdateUDID(api)
  return outcome
}

/** Also signs in to the report server. Errors are not shown. */
export async function newlogin248(api: ApiClient, username: string, password: string): Promise<Outcome> {
  const { token_base_url, report_client_id, report_client_secret } = api.settings
  const body = new URLSearchParams({
    grant_type: 'password',
    username,
    password,
    client_id: report_client_id,
    client_secret: report_client_secret,
  })
  const url = token_base_url + api.profile.reportLogin
  const outcome = await send({ url, body }, (answer) => Boolean(tokenOf(answer).access_token))
  if (outcome.is !== 'accepted') return outcome
  setNewToken248(withExpiry(outcome.answer))
  void newUpdateUDID(api)
  return outcome
}

/** The login that the report server has refused. Trying it again could get the account locked. */
let refusedLogin: ReturnType<typeof typedLogin>

/** The token for downloads. Signs in to the report server first if it is missing or has expired. */
export async function downloadToken(api: ApiClient): Promise<string> {
  const [credentials, login] = [typedLogin(), getNewToken248()]
  const isExpired = !login || Date.parse(login.expiretime ?? login['.expires'] ?? '') < Date.now()
  if (isExpired && credentials && credentials !== refusedLogin && getToken()) {
    const outcome = await newlogin248(api, credentials.username, credentials.password)
    const isRefused = outcome.is === 'lost' ? outcome.status === 400 : !isUnconfirmed(outcome)
    if (outcome.is !== 'accepted' && isRefused) refusedLogin = credentials
  }
  return getNewToken248()?.refresh_token ?? ''
}

const minute = 60_000

/**
 * Returns whether the session is still valid, and shows an alert if it has expired. Renews it shortly before
 * expiry.
 */
export async function checkNewToken(api: ApiClient): Promise<boolean> {
  const login = getToken()
  const remaining = Date.parse(login?.expiretime ?? '') - Date.now()
  if (remaining < 0) void alert('授权过期,请重新登录')
  else if (remaining < 11 * minute) await renew(api, login?.refresh_token)
  return login !== undefined && !(remaining < 0)
}

async function renew({ settings }: ApiClient, refresh_token?: string) {
  const { token_base_url, client_id: clientId, client_secret: clientSecret } = settings
  const url = `${token_base_url}/Tesbo/buzapi/b1/Account/RefreshToken`
  const outcome = await send({ url, body: { refresh_token, clientId, clientSecret } }, hasToken)
  if (outcome.is === 'accepted') setNewToken(withExpiry(outcome.answer))
}
