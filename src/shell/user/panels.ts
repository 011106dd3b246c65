import { accepted, type ApiClient } from '../../core/api/apiClient'
import type { UserInfo } from '../../core/auth/logins'
import type { Outcome } from '../../core/api/transport'
import { isMobileNumber } from '../../core/utils/values'
import { alert, toast } from '../../platform/dialogs'
import type { Box } from './ChangeForm.vue'

type Field = 'oldpsw' | 'newpsw' | 'confirmpsw' | 'phonenum'
type Typed = Record<Field, string>

/** A change that the older user's pages make in the place of their menu. */
export interface Panel {
  title: string
  boxes: readonly Box<Field>[]
  /** Tells whether the change has been made. */
  change(typed: Typed): Promise<boolean>
}

async function isSaved(outcome: Outcome): Promise<boolean> {
  const saved = await accepted(outcome, { prefer: 'errorMsgTxt' })
  if (saved) toast('保存成功')
  return saved
}

const strong = /^(?=.*[A-Z])(?=.*\d)(?=.*[$@!%*?&])[A-Za-z\d!#$%&'()*+,./:;?@[\\\]^_{}~"`]{6,}$/

export const passwordPanel = (
  send: (typed: Typed) => Promise<Outcome | undefined>,
  { needsStrong = false } = {},
): Panel => ({
  title: '修改密码',
  boxes: [
    { name: 'oldpsw', label: '旧密码', placeholder: '请输入旧密码' },
    { name: 'newpsw', label: '新密码', placeholder: '请输入新密码' },
    { name: 'confirmpsw', label: '确认新密码', placeholder: '请再次输入新密码' },
  ],
  async change(typed) {
    if (needsStrong && !strong.test(typed.newpsw)) {
      void alert('密码至少为6位且必须有数字、特殊字符、大写字母')
      return false
    }
    if (typed.newpsw !== typed.confirmpsw) {
      toast('两次输入新密码不一致！')
      return false
    }
    const outcome = await send(typed)
    return outcome !== undefined && isSaved(outcome)
  },
})

/** Changes the number that is kept with the user's post. */
export const phonePanel = (api: ApiClient, user: () => Promise<UserInfo | undefined>): Panel => ({
  title: '修改手机号',
  boxes: [{ name: 'phonenum', label: '新手机号', placeholder: '请输入新手机号', type: 'tel' }],
  async change({ phonenum }) {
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
    return isSaved(outcome)
  },
})
