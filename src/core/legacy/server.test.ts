/*
 * Drives the legacy server's login through the simulated phone: getting, renewing and losing a
 * token, and what the user sees of it. Most tests set the answer of the token endpoint, send a
 * request through a form or `auth`, and then look at the sent bodies, the page stack and the
 * toast. Storage, stack and typed password are shared state, which `restartApp` splits into what
 * survives a restart and what doesn't.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, control, phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
import { stored } from '../../platform/storage'
import { GetunProessCount } from '../../shell/frame/todoCount'
import { ignoreLost } from '../api/networkErrors'
import { auth } from './server'
import { legacyServer, signOut } from '../auth/logins'

const renewals = 'WebAPI/token'

test("a legacy form signs in once for all its requests, with the user's own password", async () => {
  const it = await phone()
  it.open('views/wcsq/Apply')
  await expect.element(screen.getByText('陈晓雯')).toBeVisible()
  expect(it.bodies(renewals)).toEqual([
    { username: 'A001', password: '123456', grant_type: 'password', client_id: 'dwFyqBtncid' },
  ])
  expect(JSON.stringify(localStorage)).not.toContain('123456')
  const requested = it.sent
    .map(({ service }) => service)
    .filter((service) => service.startsWith('WebAPI/api/'))
  // Equal only if no path was requested twice, so the form's parts share their answers.
  expect(requested.toSorted()).toEqual([...new Set(requested)].toSorted())
  expect(stack).toHaveLength(1)
})

// The 400 ends the session in `grant`, before any API request; the 401 comes later, when `auth`
// drops the token it has just used.
test.each([
  ['a refused renewal', renewals, 400],
  ['a token that the server rejects', 'WebAPI/api/Common/GetMyInfo', 401],
])('%s leads to the login, after which everything works again', async (_, service, status) => {
  const it = await phone()
  it.setResponse(service, () => Response.json({ error_description: '已过期' }, { status }))
  it.open('views/wcsq/Apply')
  await expect.element(screen.getByText('登录超时，请重新登录！')).toBeVisible()
  it.setResponse(service, 'answer')
  await control('ctr_userName').fill('A001')
  await control('ctr_pwd').fill('123456')
  await screen.getByRole('button', { name: '登录' }).click()
  await expect.poll(() => stack.map(({ path }) => path)).toEqual(['views/wcsq/Apply'])
  it.open('views/wcsq/Apply')
  await expect.element(screen.getByText('陈晓雯').last()).toBeVisible()
})

/** Simulates an app restart: storage survives, the password in memory doesn't. */
function restartApp() {
  // Copied before `signOut` and written back after it, so that whatever it removes from storage
  // returns and only the memory stays cleared.
  const saved = Object.entries<string>(localStorage)
  signOut()
  stack.splice(0)
  for (const [key, text] of saved) localStorage.setItem(key, text)
}

const fetchUser = async (quiet = false) => (await auth('Common/GetMyInfo', {}, { method: 'GET', quiet })).is

test('after a restart the token is renewed, and used even if its expiry is unreadable', async () => {
  const it = await phone()
  await fetchUser()
  // `Date.parse` gives NaN here, and NaN > 60000 is false, so the stored token counts as expired
  // and is renewed.
  const login = { ...stored<object>(legacyServer.token), '.expires': 'unreadable' }
  localStorage.setItem(legacyServer.token, JSON.stringify(login))
  restartApp()
  expect(await fetchUser()).toBe('accepted')
  expect(it.bodies(renewals)).toMatchObject([{ grant_type: 'password' }, { grant_type: 'refresh_token' }])

  localStorage.setItem(legacyServer.token, JSON.stringify(login))
  // Now the renewed token has an unreadable expiry too. It is used all the same, because the
  // header is built from a fresh renewal without a look at its expiry.
  it.setResponse(renewals, () => Response.json(login))
  expect(await fetchUser()).toBe('accepted')
})

test('a silent request says nothing about a lost renewal', async () => {
  const it = await phone()
  it.setResponse(renewals, 'lose')
  // `fetchUser` is handed over uncalled, so that the request starts inside `ignoreLost`.
  expect([await ignoreLost(fetchUser), shown.toast]).toEqual(['lost', ''])
})

test('after a restart without a token, a user request opens the login but a background request does not', async () => {
  const it = await phone()
  it.setResponse(renewals, 'lose')
  await fetchUser(true)
  restartApp()
  expect([await GetunProessCount('views'), stack.length, shown.toast]).toEqual([undefined, 0, ''])
  // With neither a refresh token nor a typed password, `renew` yields 'ended' without asking the
  // token endpoint, so its lost answers don't matter here.
  await fetchUser()
  await expect.element(control('ctr_pwd')).toBeVisible()
})

test('a refused password is tried once; without a token requests are dropped quietly', async () => {
  const it = await phone()
  it.setResponse(renewals, () => Response.json({ error_description: '没有此用户' }, { status: 400 }))
  expect([await fetchUser(true), await fetchUser()]).toEqual(['lost', 'lost'])
  // The one request is the refused renewal. The second call isn't quiet, yet shows nothing, since
  // it stops at `hasNoAccount`.
  expect([it.sent.length, stack.length, shown.toast]).toEqual([1, 0, ''])
})

test('only a response with a true flag counts as saved', async () => {
  const it = await phone()
  it.open('views/wcsq/Apply')
  for (const [name, value] of Object.entries({
    out_area: '杭州',
    out_date: '2026-12-30T09:00',
    out_memo: '拜访',
  })) {
    await control(name).fill(value)
  }
  // The answer carries a new id but no success flag, so it must be treated as a refusal.
  it.setResponse('WebAPI/api/wcsq/addMainInfo', () => Response.json({ executedModel: { oa_hr_out_id: 7 } }))
  await control('saveinfobtn').click()
  await answer('服务器拒绝了此操作')
  await control('nextbtn').click()
  await answer('服务器拒绝了此操作')
  // The next step must not open over a form that wasn't saved, and the input must remain.
  expect(stack).toHaveLength(1)
  await expect.element(control('out_memo')).toHaveValue('拜访')
})
