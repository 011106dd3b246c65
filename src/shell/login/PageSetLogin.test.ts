/*
 * Covers the login pages that belong to the two page sets, from the form to the front page of the
 * stack. Position and device are replaced by fixed values so that the requests can be compared
 * exactly, and the main frame is reduced to an empty page. Later tests prepare stored tokens
 * instead of filling in the form, to check resuming, renewing and the separate report login used
 * for downloads. Much of the state lives in `localStorage` and in the page stack, so several tests
 * clear or rewrite one of them midway.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone, type Phone } from '../../../tests/harness'
import { createDownload } from '../../core/files/downloads'
import { legacyAuthorization, getServerUrl } from '../../core/legacy/server'
import {
  legacyServer,
  getNewToken248,
  getToken,
  quiteApp,
  setNewToken,
  signOut,
} from '../../core/auth/logins'
import { apiClients } from '../../core/api/apiClient'
import { getSettings } from '../../core/settings'
import { downloadToken } from '../../core/auth/tokenService'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const fix = { longitude: 120.15, latitude: 30.28 }
vi.mock(import('../../platform/position'), async (position) => ({
  ...(await position()),
  // Carries no altitude, hence the cast; the login log expects just these two coordinates.
  currentPosition: async () => fix as never,
}))
vi.mock(import('../../platform/device'), async (device) => ({
  ...(await device()),
  deviceId: async () => 'phone-1',
}))
// The main frame is not under test here.
vi.mock(import('../frame/MainFrame.vue'), () => ({ default: { render: () => null } as never }))

const versionService = 'token/Tesbo/wfapi2/b2/BuzHelper/GetVersion'
const renewal = 'token/Tesbo/buzapi/b1/Account/RefreshToken'
const registration = { udid: 'phone-1', DeviceType: '1', DeviceToken: '', AppVersion: '6.001' }

/**
 * The default name has spaces around it, so each plain sign-in also checks that they are trimmed.
 */
async function signIn(name = ' a001 ', password = '123456') {
  await control('account').fill(name)
  await control('password').fill(password)
  await control('login').click()
}

/** Waits for a page to be in front, which can be slow. */
const expectFrontPage = (path: string) => expect.poll(() => stack.at(-1)?.path).toBe(path)

const account = () => JSON.parse(localStorage.getItem('$account') ?? '{}') as { name: string; pwd: string }

test.each(['views', 'views_wf2'])('%s/Newlogin opens the main frame of its own page set', async (set) => {
  const it = await phone()
  localStorage.clear()
  it.open(`${set}/Newlogin`)
  await signIn()
  await expect.element(screen.getByCSS(`[data-page="${set}/main"]`)).toBeVisible()
  expect(stack.map(({ path }) => path)).toEqual([`${set}/Newlogin`, `${set}/main`])
  expect(it.bodies('login')).toMatchObject([
    { UserName: 'A001', Password: '123456', Scope: 'wfapi buzapi wfapi2' },
  ])
  // The name is saved trimmed but as typed, whereas the request above carries it in capitals.
  // Without the request to remember it, the password is saved as an empty string.
  expect(account()).toEqual({ name: 'a001', pwd: '' })
  expect(localStorage.getItem('$newaccount')).not.toContain('123456')
  // The position is reported apart from the login, so it may arrive after the main frame has
  // opened.
  await expect.poll(() => it.bodies('WebAPI/api/UOL/LogADS')).toEqual([{ Lat: 30.28, Lng: 120.15 }])
  // Only `views` also signs in to the report server; both register the device.
  await expect.poll(() => it.backend.tables.rows('pub_mobile')).toMatchObject([{ in_username: 'A001' }])
  expect(it.bodies('token/Tesbo/bbapi/b2/Employee/Login')).toHaveLength(set === 'views' ? 1 : 0)
  if (set === 'views') expect(it.bodies('device/register')).toEqual([{ ClientID: '', ...registration }])
})

test('a password is kept only on request, and never in the clear', async () => {
  const it = await phone()
  it.open('views/Newlogin')
  await control('autoLogin').click()
  await signIn()
  await expectFrontPage('views/main')
  expect(account().pwd).toMatch(/^U2FsdGVkX1/)
  // Signing out must leave the saved account alone, since the page opened next fills its fields
  // from it.
  signOut()
  stack.splice(0)
  it.open('views/Newlogin')
  await expect.element(control('password')).toHaveValue('123456')
  await expect.element(control('autoLogin')).toBeChecked()
})

test('a failed login shows the reason and can be retried', async () => {
  const it = await phone()
  it.open('views/Newlogin')
  // A blank name is stopped in the page by a message and sends nothing.
  await signIn(' ')
  await answer('请填入账号密码！')
  await signIn('a001', 'wrong')
  await expect.element(screen.getByText('工号或密码错误!')).toBeVisible()
  it.setResponse('login', 'lose')
  await signIn()
  await expect.element(screen.getByText('网络不给力，请稍后重试')).toBeVisible()
  it.setResponse('login', 'answer')
  // The fields still hold the input of the lost attempt, so pressing the button is enough.
  await control('login').click()
  await expectFrontPage('views/main')
  // The wrong password, the lost request and the final success make three; the blank name adds
  // none.
  expect(it.bodies('login')).toHaveLength(3)
})

test('nobody can sign in during maintenance', async () => {
  const it = await phone()
  // Any value but 0 means maintenance, and the message is shown to the user as it comes.
  const executedModel = { inMaintenance: 1, maintenanceMsg: '系统升级，今晚十点恢复' }
  it.setResponse(versionService, () => Response.json({ isSucceed: true, executedModel }))
  it.open('views/Newlogin')
  await answer('系统升级，今晚十点恢复')
  await expect.element(control('login')).not.toBeInTheDocument()
  it.setResponse(versionService, 'answer')
  // Reconnecting asks the version service again, and the form appears without reopening the page.
  await button('重新连接').click()
  await expect.element(control('login')).toBeVisible()
})

/** Stores an earlier login that expires in `seconds`. */
function earlierLogin(it: Phone, seconds: number) {
  const first = { access_token: 'x', token_type: 'bearer', refresh_token: 'y' }
  // The legacy login always has two minutes left, so the outcome depends only on `seconds`.
  const ends = new Date(Date.now() + 120_000).toISOString()
  localStorage.setItem(legacyServer.token, JSON.stringify({ ...first, '.expires': ends }))
  // Takes the login without its `.expires`, so that the `expiretime` set below is the only expiry
  // it carries.
  const { '.expires': _, ...login } = getToken()!
  setNewToken({ ...login, expiretime: String(new Date(Date.now() + seconds * 1000)) })
  it.open('views_wf2/Newlogin')
}

// The renewal threshold lies between 655 and 665 seconds: the first login is renewed on resuming,
// the second is used as it is.
test.each([
  [10 * 60 + 55, 1],
  [11 * 60 + 5, 0],
])('a login with %i seconds left resumes at once and is renewed %i times', async (seconds, times) => {
  const it = await phone()
  // Losing the version check must not keep a user with a valid login from resuming.
  it.setResponse(versionService, 'lose')
  earlierLogin(it, seconds)
  await expectFrontPage('views_wf2/main')
  // This count is not polled, so the renewal must have been sent before the main frame comes to
  // the front.
  expect(it.bodies(renewal)).toHaveLength(times)
  // The old login had about eleven minutes left, so more than an hour can only come from the
  // renewed one.
  if (times) expect(Date.parse(getToken()?.expiretime ?? '')).toBeGreaterThan(Date.now() + 3_600_000)
})

test('an expired login is not resumed', async () => {
  const it = await phone()
  // One second past its expiry, the login leads to a message and not to a renewal.
  earlierLogin(it, -1)
  await answer('授权过期,请重新登录')
  await expectFrontPage('views_wf2/Newlogin')
})

test('a signed-out user sees the login and no error message', async () => {
  const it = await phone()
  await legacyAuthorization()
  quiteApp()
  it.open('views/Newlogin')
  await expect.element(control('login')).toBeVisible()
  expect([stack.length, shown.dialogs]).toEqual([1, []])
})

test.each([
  ['A001', 0],
  ['A002', 1],
])('after A001, %s downloads with a report login of their own, requested %i times', async (name, times) => {
  const it = await phone()
  // The phone starts with a report login for A001, whose refresh token is compared with the one
  // used after signing in.
  const former = getNewToken248()?.refresh_token
  it.open('views_wf2/Newlogin')
  await signIn(name)
  await expectFrontPage('views_wf2/main')
  const token = await downloadToken(apiClients.views_wf2)
  expect(it.bodies('token/bbapi248/token')).toHaveLength(times)
  // For A001 the former token is reused, so the first item is true. For A002 a new one is
  // requested and stored under that name.
  expect([token === former, getNewToken248()]).toMatchObject([
    !times,
    { userName: name, refresh_token: token },
  ])
})

const download = () => createDownload(apiClients.views_wf2, { file_id: 5001, file_realname: '明细.csv' })

test('a download that has neither a report login nor the password for one leads to the login', async () => {
  const it = await phone()
  // Kept before `signOut` and stored again below, so the app has its login but no longer the
  // password typed for it.
  const login = getToken()!
  // As after a restart of the app, which resumes the stored login.
  signOut()
  stack.splice(0)
  setNewToken(login)
  localStorage.removeItem('$newtoken248')
  const page = it.open('views_wf2/Newxunhu')
  await download()
  // The download stops before its request is sent, and the login page opens instead.
  expect([shown.toast, it.bodies('file/download')]).toEqual(['登录超时，请重新登录！', []])
  await control('ctr_userName').fill('A001')
  await control('ctr_pwd').fill('123456')
  await button('登录').click()
  // After the login the user is back on the page where the download was started, and the same
  // download now goes through.
  await expectFrontPage(page.path)
  await download()
  expect(it.bodies('file/download')).toHaveLength(1)
})

test.each([
  ['views', 1],
  ['views_wf2', 0],
])('the login of %s goes %i times to the overriding address', async (set, times) => {
  const it = await phone()
  const { override } = getSettings()
  const { qellogin_url } = override
  // The settings object is shared between tests, so the former address is put back even if this
  // one fails.
  onTestFinished(() => void Object.assign(override, { qellogin_url }))
  override.qellogin_url = '/office/views/otherlogin'
  it.open(`${set}/Newlogin`)
  await signIn()
  // The two counts add up to one, so a login sent to both addresses would fail too.
  await expect
    .poll(() => [it.bodies('otherlogin').length, it.bodies('login').length])
    .toEqual([times, 1 - times])
})

test('a refused renewal leaves the user at this login', async () => {
  const it = await phone()
  localStorage.removeItem(legacyServer.account)
  // There is no expiry to go by and the refresh token is refused, so the stored token has to be
  // removed.
  localStorage.setItem(legacyServer.token, JSON.stringify({ access_token: 'x', refresh_token: 'gone' }))
  it.open('views/Newlogin')
  await expect.element(screen.getByText('登录超时，请重新登录！')).toBeVisible()
  expect(localStorage.getItem(legacyServer.token)).toBeNull()
  await expectFrontPage('views/Newlogin')
})

test('the settings button changes the server address', async () => {
  const it = await phone()
  it.open('views/Newlogin')
  const [usual, box] = [getServerUrl(), screen.getByRole('textbox', { name: '请输入服务地址：' })]
  // A blank entry keeps the address, which is why the box shows the usual one again in the second
  // round.
  for (const [typed, kept] of [
    [' ', usual],
    ['https://oa.example.com', 'https://oa.example.com'],
  ] as const) {
    await button('服务地址').click()
    await expect.element(box).toHaveValue(usual)
    await box.fill(typed)
    await answer('服务地址')
    expect(getServerUrl()).toBe(kept)
  }
})
