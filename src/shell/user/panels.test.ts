import { expect, test } from 'vitest'
import type { UserInfo } from '../../core/auth/logins'
import { apiClients, type ApiClient } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import { shown } from '../../platform/dialogs'
import { passwordPanel, phonePanel } from './panels'

const accepted: Outcome = { is: 'accepted', answer: {} }
const blank = { oldpsw: '', newpsw: '', confirmpsw: '', phonenum: '' }

test.each([
  ['Ab1$ef', true],
  ['ab1$ef', false],
  ['Ab1$e', false],
  ['Abcdef1', false],
  ['Ab1$e f', false],
  ['Ab1$e<f', false],
  ['Ab1$-ef', false],
  ['A1!#%&\'()*+,./:;?@[\\]^_{}~"`', true],
])('password %s is strong enough: %s', async (newpsw, isEnough) => {
  const panel = passwordPanel(apiClients.views, async () => accepted, { needsStrong: true })
  expect(await panel.save({ ...blank, newpsw, confirmpsw: newpsw })).toBe(isEnough)
  shown.dialogs = []
})

test.each([
  [5, '13912345678', '保存成功'],
  [5, '12912345678', '请输入正确格式的手机号码！'],
  [5, '1391234567', '请输入正确格式的手机号码！'],
  [5, '139123456789', '请输入正确格式的手机号码！'],
  [0, 'x', '缺少岗位ID，无法保存'],
])('post %i and the number %s: %s', async (employeeStationID, phonenum, message) => {
  const api = { newauth: async () => accepted } as unknown as ApiClient
  const user = { employeeStationID } as UserInfo
  await phonePanel(api, async () => user).save({ ...blank, phonenum })
  expect(shown.toast).toBe(message)
})
