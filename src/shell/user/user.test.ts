import { expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { post } from '../../../backend/testing'
import { answer, button, control, phone } from '../../../tests/harness'
import { legacyAuthorization } from '../../core/legacy/server'
import { apiClients } from '../../core/api/apiClient'
import { getToken, setMyInfo, setNewToken248, type UserInfo } from '../../core/auth/logins'
import { downloadToken } from '../../core/auth/tokenService'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const opened = vi.hoisted(() => [] as string[])
vi.mock(import('../../platform/browser'), () => ({
  openUrl: async (address) => void opened.push(address),
}))

const entry = (name: string) => screen.getByText(name, { exact: true })
const expectText = (text: string) => expect.element(screen.getByText(text).first()).toBeVisible()

async function typePasswords(old: string, chosen: string, confirmed = chosen) {
  await control('ctr_pwdold').fill(old)
  await control('ctr_pwdnew').fill(chosen)
  await control('ctr_pwdnewconfirm').fill(confirmed)
  await button('确认').click()
}

test('changing the password needs the old one and a new one that meets the rules', async () => {
  const it = await phone()
  it.open('jqviews/qel_changepwd')
  await control('ctr_pwdold').click()
  await userEvent.keyboard('{Enter}')
  await expectText('请再次输入新密码')
  await typePasswords('123456', 'Abcdef1$', 'Abcdef1#')
  await expectText('您输入的[新密码]与[新密码确认]不一致')
  await typePasswords('123456', 'Abcdef1$'.padEnd(18, 'x'))
  await expectText('不能超过17个字符')
  expect(it.sent).toEqual([])

  await typePasswords('654321', 'Abcdef1$')
  await expectText('您输入的旧密码错误')
  expect(it.bodies('function/exec')).toEqual([])
  await typePasswords('123456', 'abcdef1$')
  await expectText('修改密码失败,密码不符合规则')
  await expect.element(control('ctr_pwdold')).toHaveValue('123456')

  const maxLength = 'Abcdef1$'.padEnd(17, 'x')
  await typePasswords('123456', maxLength)
  await expectText('修改密码成功,下次登录请使用新密码')
  await expect.element(control('ctr_pwdold')).toHaveValue('')
  expect(it.bodies('function/exec').at(-1)).toEqual({
    FuncName: 'pro_employee_password_init1',
    FucParms: [
      { FieldName: 'in_employee_no', DBType: 'varchar', FieldValue: '@SYS_EmployeeNO' },
      { FieldName: 'in_password', DBType: 'varchar', FieldValue: maxLength },
    ],
  })
  await typePasswords(maxLength, 'Abcdef1#')
  await expect.poll(() => it.bodies('function/exec'), { timeout: 5000 }).toHaveLength(3)
})

test('a change of password whose response is lost is found out, and the new one is used from then on', async () => {
  const it = await phone()
  it.open('jqviews/qel_changepwd')
  it.setResponse('function/exec', 'loseAnswer')
  await typePasswords('123456', 'Abcdef1$')
  await expectText('修改密码成功')

  // This time the check is lost too, and the user tries again.
  it.setResponse('function/exec', async ({ body }) => {
    await it.backend.fetch(post('views/function/exec', body, getToken()!.access_token))
    it.setResponse('login/sheet', 'lose')
    return Response.error()
  })
  await typePasswords('Abcdef1$', 'Abcdef2$')
  await answer('xPost请求错误')
  it.setResponse('login/sheet', 'answer')
  it.setResponse('function/exec', 'answer')
  await button('确认').click()
  await expect.element(control('ctr_pwdold')).toHaveValue('')

  setNewToken248({ expiretime: String(new Date(0)) })
  expect(await downloadToken(apiClients.views)).not.toBe('')
  await legacyAuthorization()
  expect(['token/Tesbo/bbapi/b2/Employee/Login', 'WebAPI/token'].flatMap(it.bodies)).toMatchObject(
    Array(2).fill({ username: 'A001', password: 'Abcdef2$' }),
  )
})

test('the phone number changes for the signed-in user, not for an earlier one', async () => {
  const it = await phone({ account: 'A002' })
  const [former, user] = it.backend.people
  setMyInfo({ employeeID: former!.employee_id } as UserInfo)
  it.open('jqviews/qel_changephonenum')
  await control('ctr_pwd').fill('wrong')
  await control('ctr_newphone').fill('13912345678')
  await button('确认').click()
  await expectText('您输入的密码错误')
  await control('ctr_pwd').fill('123456')
  it.setResponse('login/sheet', () => Response.json({ errorMsg: '密码错误次数过多，账号已锁定' }))
  await button('确认').click()
  await answer('账号已锁定')
  it.setResponse('login/sheet', 'answer')
  it.setResponse('record/update', 'refuse')
  await button('确认').click()
  await answer('服务器拒绝')
  await expect.element(control('ctr_newphone')).toHaveValue('13912345678')
  it.setResponse('record/update', 'answer')
  await button('确认').click()
  await expectText('修改成功')
  expect([former!.mobile_phone, user!.mobile_phone]).toEqual(['13800000001', '13912345678'])
})

test.each([
  ['A001', '发票扫码', 'views/qelselect/barcodeforwc'],
  ['A007', '发票扫码', undefined],
  ['A001', '我的销量', 'views/qelreport/xlbb'],
])('%s opens %s at %s', async (account, label, path) => {
  const it = await phone({ account })
  const page = it.open('jqviews/qel_myinfo')
  await entry(label).click()
  if (path)
    await expect
      .poll(() => stack.at(-1), { timeout: 5000 })
      .toMatchObject({ path, extras: { formUrl: page.path } })
  else await expectText('您没有使用权限')
  expect(stack).toHaveLength(path ? 2 : 1)
})

test('another platform is opened at its single sign-on URL', async () => {
  const it = await phone()
  it.open('jqviews/qel_myinfo')
  await entry('员工福利平台').click()
  await expect.poll(() => opened, { timeout: 5000 }).toEqual(['/office/platform/员工福利平台?account=A001'])
  it.setResponse('plugin/drive', () => Response.json({ isSucceed: true, executedModel: '' }))
  await entry('沐栩川云盘').click()
  await answer('开启云盘失败,请联系系统管理员')
  expect(opened).toHaveLength(1)
})

test('signing out leaves only the login page and the saved credentials', async () => {
  const it = await phone()
  localStorage.setItem('savedu', 'remembered')
  await legacyAuthorization()
  it.open('views/allApp')
  it.open('jqviews/qel_myinfo')
  await expectText('陈晓雯(A001)')
  await button('退出系统').click()
  await answer('您确定退出系统吗?', '是')
  await expect.element(button('登录')).toBeVisible()
  expect(stack.map(({ path }) => path)).toEqual(['jqviews/xlogin'])
  expect(await legacyAuthorization()).toBeUndefined()
  expect(['$jqtoken', '$myinfo', 'savedu'].map((key) => localStorage.getItem(key))).toEqual([
    '',
    'null',
    'remembered',
  ])
})

test.each([
  ['views', 'qelmyinfo', 'user/password', { userName: 'A001', newPassword: 'Abc12$', oldPassword: '123456' }],
  [
    'views_wf2',
    'qelmyinfo',
    'user/password',
    { userName: 'A001', newPassword: 'abc', oldPassword: '123456' },
  ],
  [
    'views',
    'myinfo',
    'WebAPI/api/Common/UpdateMyPassword',
    { OldPwd: '123456', PasswordConfirmed: 'abc', password: 'abc' },
  ],
])('%s/%s changes the password in an inline panel', async (set, page, service, request) => {
  const it = await phone()
  it.open(`${set}/${page}`)
  await expectText('陈晓雯')
  await entry('修改密码').click()
  const chosen = Object.values(request)[1]!
  await control('oldpsw').fill('wrong')
  await control('newpsw').fill(chosen)
  await control('confirmpsw').fill('other')
  await button('保存').click()
  await expectText('两次输入新密码不一致！')
  await control('confirmpsw').fill(chosen)
  await button('保存').click()
  await answer('旧密码不正确！')
  await control('oldpsw').fill('123456')
  it.setResponse(service, 'loseAnswer')
  await button('保存').click()
  await expectText('保存成功')
  await expect.element(entry('修改密码')).toBeVisible()
  expect(it.bodies(service).at(-1)).toEqual(request)
})

test('going back from a panel returns to its menu first', async () => {
  const it = await phone()
  it.open('views_wf2/main')
  await screen.getByRole('tab', { name: '我的' }).click()
  await entry('修改密码').click()
  await expect.element(control('oldpsw')).toBeVisible()
  await goBack()
  await expect.element(entry('修改密码')).toBeVisible()
  expect([stack.length, shown.dialogs]).toEqual([1, []])
})

test('the bonus calculator appears for posts that have a bonus', async () => {
  const it = await phone()
  it.setResponse('function/list2', 'refuse')
  const page = it.open('views/qelmyinfo')
  await expectText('陈晓雯')
  await expect.poll(() => it.bodies('function/list2'), { timeout: 5000 }).toHaveLength(1)
  await expect.element(entry('代表奖金计算器')).not.toBeInTheDocument()
  page.close()
  it.setResponse('function/list2', 'answer')
  it.open('views/qelmyinfo')
  await expect.element(entry('代表奖金计算器')).toBeVisible()
})
