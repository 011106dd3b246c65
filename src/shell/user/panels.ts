import { acceptedOrAlert, type ApiClient } from '../../core/api/apiClient'
import type { UserInfo } from '../../core/auth/logins'
import { isUnconfirmed, type Outcome } from '../../core/api/transport'
import { isMobileNumber } from '../../core/utils/values'
import { alert, toast } from '../../platform/dialogs'
import { verifyOnPageSet } from './account'
import type { InputField } from './ChangeForm.vue'
import { passwordChange } from './passwordChange'

type Field = 'oldpsw' | 'newpsw' | 'confirmpsw' | 'phonenum'
type Values = Record<Field, string>

/** An inline form that a profile page shows in place of its menu. */
export interface Panel {
  title: string
  fields: readonly InputField<Field>[]
  /** Returns whether the change was saved. */
  save(values: Values): Promise<boolean>
}

const refusal = { prefer: 'errorMsgTxt' } as const

function report(isSaved: boolean): boolean {
  if (isSaved) toast('保存成功')
  return isSaved
}

const strongPassword = /^(?=.*[A-Z])(?=.*\d)(?=.*[$@!%*?&])[A-Za-z\d!#$%&'()*+,./:;?@[\\\]^_{}~"`]{6,}$/

export function passwordPanel(
  api: ApiClient,
  send: (old: string, chosen: string) => Promise<Outcome | undefined>,
  { needsStrong = false } = {},
): Panel {
  const change = passwordChange<never>({
    async send(old, chosen) {
      const outcome = await send(old, chosen)
      const isSaved = outcome !== undefined && (await acceptedOrAlert(outcome, refusal))
      return outcome && isUnconfirmed(outcome) ? undefined : isSaved
    },
    verify: (password) => verifyOnPageSet(api, password),
  })
  return {
    title: '修改密码',
    fields: [
      { name: 'oldpsw', label: '旧密码', placeholder: '请输入旧密码' },
      { name: 'newpsw', label: '新密码', placeholder: '请输入新密码' },
      { name: 'confirmpsw', label: '确认新密码', placeholder: '请再次输入新密码' },
    ],
    async save({ oldpsw, newpsw, confirmpsw }) {
      if (needsStrong && !strongPassword.test(newpsw)) {
        void alert('密码至少为6位且必须有数字、特殊字符、大写字母')
        return false
      }
      if (newpsw !== confirmpsw) {
        toast('两次输入新密码不一致！')
        return false
      }
      return report(await change(oldpsw, newpsw))
    },
  }
}

/** Changes the phone number stored with the user's post. */
export const phonePanel = (api: ApiClient, user: () => Promise<UserInfo | undefined>): Panel => ({
  title: '修改手机号',
  fields: [{ name: 'phonenum', label: '新手机号', placeholder: '请输入新手机号', type: 'tel' }],
  async save({ phonenum }) {
    const stationid = (await user())?.employeeStationID
    if (!stationid || !isMobileNumber(phonenum)) {
      toast(stationid ? '请输入正确格式的手机号码！' : '缺少岗位ID，无法保存')
      return false
    }
    const outcome = await api.newauth('buzupdate_url', {
      TableName: 'pub_employee_view',
      PKFieldName: 'station_id',
      BuzPKID: stationid,
      BuzJSON: JSON.stringify({ mobile_phone: phonenum }),
    })
    return report(await acceptedOrAlert(outcome, refusal))
  },
})
