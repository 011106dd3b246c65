import { alert, toast, during } from '../../platform/dialogs'
import { deviceIsOnline } from '../../platform/network'
import { isTrue, messageOf, type Answer } from '../api/answers'
import {
  admit,
  clearToken,
  getToken,
  quiteApp,
  setToken,
  usableToken,
  xCheckToken,
  type TokenRecord,
} from '../auth/logins'
import { errorReporter } from '../api/networkErrors'
import { loadSettings, type Settings } from '../settings'
import { send, type Lost, type Outcome } from '../api/transport'

/** Server access of the grid-sheet pages: the launch login, the portals and the sheets. */

export type SheetUrl = keyof Settings['jqviews']

/** These pages read only this spelling of the flag. Attachments may come without their envelope. */
const accepts = (url: SheetUrl) => (answer: Answer) =>
  isTrue(answer.isSucceed) || (url === 'get_filelist_url' && Array.isArray(answer))

const notSent: Lost = { is: 'lost', status: 0 }

async function post(url: SheetUrl, model: unknown, authorization?: string): Promise<Outcome> {
  const settings = await loadSettings().catch(() => undefined)
  if (!settings) return notSent
  const token = getToken()?.access_token
  const outcome = await send({ url: settings.jqviews[url], body: model, authorization }, accepts(url))
  // A late 401 must not end a session that was started since.
  if (outcome.is === 'lost' && outcome.status === 401 && token && getToken()?.access_token === token)
    quiteApp()
  return outcome
}

/** Posts with the bearer token, without checking the network state first. */
async function xSYNCPost(url: SheetUrl, model: unknown = null, report = errorReporter()): Promise<Outcome> {
  if (!xCheckToken()) return notSent
  const outcome = await post(url, model, `Bearer ${usableToken()}`)
  if (outcome.is === 'lost') report(() => alert(`xPost请求错误,请联系系统管理员,${outcome.status}`))
  return outcome
}

/** Posts with the bearer token. A lost request is reported here; a refusal is left to the caller. */
export async function xPost(url: SheetUrl, model: unknown = null): Promise<Outcome> {
  const report = errorReporter()
  if (xCheckToken() && !(await deviceIsOnline())) {
    report(() => toast('似乎已断开与互联网的连接,请检查4/5G信号或WIFI', 'long'))
    return notSent
  }
  return usableToken() ? xSYNCPost(url, model, report) : notSent
}

/**
 * Posts and returns the accepted response; a refusal is shown. `wait` is the text of an optional loading
 * dialog.
 */
export async function answerTo(
  url: SheetUrl,
  model: unknown = null,
  wait?: string,
): Promise<Answer | undefined> {
  const request = () => xPost(url, model)
  const outcome = await (wait ? during(wait, request) : request())
  if (outcome.is === 'refused') await alert(messageOf(outcome.answer))
  return outcome.is === 'accepted' ? outcome.answer : undefined
}

/** Posts without a token. A lost request is not reported. */
export const xNTPost = (url: SheetUrl, model: unknown = null) => post(url, model)

export interface LoginDevice {
  UUID: string
  AppVersion: string
  AppType: 'IOS' | 'Android'
  /** Longitude, latitude and altitude as texts. */
  J: string
  W: string
  H: string
}

/** Sends the login request without storing the session. */
export function requestLogin(
  userName: string,
  password: string,
  { UUID, AppVersion, AppType, J, W, H }: LoginDevice,
): Promise<Outcome> {
  const UserName = userName.toUpperCase()
  return xNTPost('loginurl', { UserName, Password: password, UUID, AppVersion, AppType, J, W, H })
}

export function Login(userName: string, password: string, device: LoginDevice): Promise<Outcome> {
  return during('正在登陆中...', async () => {
    clearToken()
    const outcome = await requestLogin(userName, password, device)
    if (outcome.is === 'accepted') {
      admit(userName.toUpperCase(), password)
      setToken((outcome.answer.executedModel ?? {}) as TokenRecord)
    }
    return outcome
  })
}
