import { messageOf, rowOf } from '../../core/api/answers'
import { setToken, type TokenRecord, type UserInfo } from '../../core/auth/logins'
import { loadSettings } from '../../core/settings'
import { askLogin } from '../../core/sheets/access'
import { askMyInfo } from '../../core/sheets/apiClient'
import { reportLost } from '../../core/api/transport'
import { alert } from '../../platform/dialogs'
import { identify, newPhone } from '../login/phone'
import type { Box } from './ChangeForm.vue'

/** A login is also refused for a locked account, an old app or another's phone. */
const wrongPassword = /密码(错误|不正确)[!！。]?$/

/** The signed-in user, if the password is his; only a login can tell. Nothing when the server did not say. */
export async function provenUser(password: string): Promise<UserInfo | 'stranger' | undefined> {
  const user = await askMyInfo()
  if (!user) return undefined
  const phone = newPhone()
  const [{ app }] = await Promise.all([loadSettings(), identify(phone)])
  const device = { ...phone, AppVersion: app.current_app_version }
  const outcome = reportLost(await askLogin(user.employeeNO, password, device))
  if (outcome.is === 'lost') return undefined
  if (outcome.is === 'refused') {
    const reason = messageOf(outcome.answer)
    return wrongPassword.test(reason) ? 'stranger' : void alert(reason)
  }
  // With a new login the server may have ended the older one.
  const login = rowOf(outcome.answer) as TokenRecord | undefined
  if (login?.access_token) setToken(login)
  return user
}

const maxLength = 17

/** What is wrong with boxes that are to be filled in. */
export const unfilled = <Name extends string>(boxes: readonly Box<Name>[], typed: Record<Name, string>) =>
  Object.fromEntries(
    boxes
      .filter(({ name }) => !typed[name] || typed[name].length > maxLength)
      .map(({ name, placeholder }) => [name, typed[name] ? `不能超过${maxLength}个字符` : placeholder]),
  ) as Partial<Record<Name, string>>
