/*
 * Signs in through the general login page and checks the request sent, what is stored and where
 * the user ends up. The position never arrives and the device id is empty, so each test also shows
 * that the login goes on without them. Failures are set per service, since the login request and
 * the sheet configuration after it can fail separately.
 */
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, control, fillStorage, phone, type ResponseMode } from '../../../tests/harness'
import { stack } from '../../pages/pages'

vi.mock(import('../../platform/position'), async (position) => ({
  ...(await position()),
  // A promise that never settles: a login that waited for the position would hang here.
  currentPosition: () => new Promise(() => {}),
}))
vi.mock(import('../../platform/device'), async (device) => ({
  ...(await device()),
  // An empty id makes the login send its placeholder, NONEUUID.
  deviceId: async () => '',
}))

async function openLogin({ rememberMe = false } = {}) {
  const it = await phone()
  // Removed so that the value found after the login must come from the login itself.
  localStorage.removeItem('$flowlist')
  it.open('jqviews/xlogin')
  await control('ctr_userName').fill('a001')
  await control('ctr_pwd').fill('123456')
  if (rememberMe) await control('autoLogin').click()
  return it
}

test('an accepted login opens the main frame and is remembered on request', async () => {
  const it = await openLogin({ rememberMe: true })
  await button('登录').click()
  await expect.element(screen.getByRole('tab', { name: '首页' })).toBeVisible()
  // Comparing the text also fixes the order of the fields. The typed a001 is sent in capitals, and
  // J, W and H stay empty without a position.
  expect(JSON.stringify(it.bodies('login/sheet'))).toBe(
    '[{"UserName":"A001","Password":"123456","UUID":"NONEUUID","AppVersion":"6.001","AppType":"Android","J":"","W":"","H":""}]',
  )
  expect(localStorage.getItem('$flowlist')).toBe('[]')

  // The credentials are encrypted asynchronously, so they may be stored after the main frame has
  // opened.
  await expect.poll(() => localStorage.getItem('savedp')).not.toBeNull()
  stack.splice(0)
  it.open('jqviews/xlogin')
  await expect.element(control('ctr_userName')).toHaveValue('a001')
  await expect.element(control('ctr_pwd')).toHaveValue('123456')
  await expect.element(control('autoLogin')).toBeChecked()
})

test('a user can sign in and work on a phone that can store nothing', async () => {
  const it = await openLogin({ rememberMe: true })
  // Storage is filled only after the form is complete, so whatever the login itself has to keep
  // must work without being stored.
  fillStorage()
  await button('登录').click()
  await expect.element(screen.getByRole('tab', { name: '首页' })).toBeVisible()
  await screen.getByRole('tab', { name: '待办' }).click()
  await expect.poll(() => it.bodies('function/list')).not.toEqual([])
  expect(stack.at(-1)?.path).toBe('views/main')
})

test.each<[string, ResponseMode, string]>([
  ['login/sheet', 'refuse', '服务器拒绝'],
  ['login/sheet', 'lose', '网络不给力，请稍后重试'],
  ['sheet/config', 'refuse', '服务器拒绝'],
])('when %s fails (%s) the login page stays and keeps its input', async (service, mode, says) => {
  const it = await openLogin()
  // A password remembered earlier must be gone after a failed login, although the input field
  // keeps its text.
  localStorage.setItem('savedp', 'from an earlier login')
  it.setResponse(service, mode)
  await button('登录').click()
  await expect.element(screen.getByText(says)).toBeVisible()
  await expect.element(control('ctr_pwd')).toHaveValue('123456')
  expect(stack).toHaveLength(1)
  expect(localStorage.getItem('savedp')).toBeNull()
})

// The limit is 100 letters: with 101 the field is marked invalid and no request leaves the page.
test.each([
  [100, 1],
  [101, 0],
])('a user name of %i letters is sent %i times', async (letters, times) => {
  const it = await openLogin()
  await control('ctr_userName').fill('a'.repeat(letters))
  await button('登录').click()
  await expect.element(control('ctr_userName')).toHaveAttribute('aria-invalid', String(!times))
  await expect.poll(() => it.bodies('login/sheet')).toHaveLength(times)
})
