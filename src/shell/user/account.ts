import { messageOf, rowOf } from '../../core/api/answers'
import type { ApiClient } from '../../core/api/apiClient'
import { setToken, type TokenRecord, type UserInfo } from '../../core/auth/logins'
import { getOwner } from '../../core/auth/owner'
import { newlogin } from '../../core/auth/tokenService'
import { loadSettings } from '../../core/settings'
import { requestLogin } from '../../core/sheets/access'
import { fetchMyInfo } from '../../core/sheets/sheetApi'
import { reportLost } from '../../core/api/transport'
import { alert } from '../../platform/dialogs'
import { identify, newPhone } from '../login/phone'
import type { InputField } from './ChangeForm.vue'

/** Tells a wrong password from other rejections: a locked account, an old app, somebody else's phone. */
const wrongPassword = /密码(错误|不正确)[!！。]?$/

/** Checks the password by logging in again, the only way there is. Returns the user, or undefined on failure. */
export async function verifyPassword(password: string): Promise<UserInfo | 'wrongPassword' | undefined> {
  const user = await fetchMyInfo()
  if (!user) return undefined
  const phone = newPhone()
  const [{ app }] = await Promise.all([loadSettings(), identify(phone)])
  const device = { ...phone, AppVersion: app.current_app_version }
  const outcome = reportLost(await requestLogin(user.employeeNO, password, device))
  if (outcome.is === 'lost') return undefined
  if (outcome.is === 'refused') {
    const reason = messageOf(outcome.answer)
    return wrongPassword.test(reason) ? 'wrongPassword' : void alert(reason)
  }
  // The new login may have invalidated the old token.
  const login = rowOf(outcome.answer) as TokenRecord | undefined
  if (login?.access_token) setToken(login)
  return user
}

/** Checks the password on a page set's own token service. */
export async function verifyOnPageSet(api: ApiClient, password: string): Promise<boolean | undefined> {
  const { is } = await newlogin(api, getOwner() ?? '', password)
  return is === 'lost' ? undefined : is === 'accepted'
}

const maxLength = 17

/** Errors for required fields that are empty or too long. */
export const inputErrors = <Name extends string>(
  fields: readonly InputField<Name>[],
  values: Record<Name, string>,
) =>
  Object.fromEntries(
    fields
      .filter(({ name }) => !values[name] || values[name].length > maxLength)
      .map(({ name, placeholder }) => [name, values[name] ? `不能超过${maxLength}个字符` : placeholder]),
  ) as Partial<Record<Name, string>>
