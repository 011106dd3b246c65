import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, control, phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { auth } from '../legacy/server'
import { admit } from './logins'
import { apiClients } from '../api/apiClient'

vi.mock(import('../../platform/position'), async (position) => ({
  ...(await position()),
  currentPosition: () => new Promise(() => {}),
}))

const paths = () => stack.map(({ path }) => path)

async function signIn(name: string) {
  await control('ctr_userName').fill(name)
  await control('ctr_pwd').fill('123456')
  await button('登录').click()
}

async function fillIn(it: Phone, path: string) {
  it.open(path, { flow_versionid: 101 })
  await expect.element(screen.getByText('陈晓雯').first()).toBeVisible()
  await control('out_area').fill('杭州')
  await control('out_date').fill(path.includes('qel') ? '2026-12-30' : '2026-12-30T09:00')
  await control('out_memo').fill('拜访')
}

test.each([
  ['views/qelwcsq/Apply', 'flow/start'],
  ['views/wcsq/Apply', 'WebAPI/api/wcsq/addMainInfo'],
])(
  '%s is not saved as the user of a second tab, but after its own user signs in again',
  async (path, saveService) => {
    const it = await phone({ account: 'A002' })
    await auth('Common/GetMyInfo', {}, { method: 'GET' })
    const secondTabStorage = Object.entries<string>(localStorage)
    await it.signIn('A001')
    await fillIn(it, path)
    for (const [key, text] of secondTabStorage) localStorage.setItem(key, text)

    await control('saveinfobtn').click()
    await expect.element(control('ctr_userName')).toBeVisible()
    expect(it.bodies(saveService)).toEqual([])
    expect({ ...localStorage }).toMatchObject(Object.fromEntries(secondTabStorage))

    await signIn('a001')
    await expect.poll(paths, { timeout: 10_000 }).toEqual([path])
    await expect.element(control('out_area')).toHaveValue('杭州')
    await control('saveinfobtn').click()
    await expect.poll(() => it.bodies(saveService), { timeout: 10_000 }).toHaveLength(1)
  },
)

test("another user's login closes the pages at once, even if it gets no further", async () => {
  const it = await phone()
  await fillIn(it, 'views/qelwcsq/Apply')
  it.setResponse('user/info', () => new Response('', { status: 401 }))
  await apiClients.views.newauth('getuserinfo_url')
  it.setResponse('sheet/config', 'refuse')
  await signIn('a002')
  await expect.element(screen.getByText('服务器拒绝')).toBeVisible()
  expect(paths()).toEqual(['jqviews/xlogin'])
})

test.each([
  ['A001', 'accepted'],
  ['A002', 'lost'],
])('a response for A001 that arrives after the login of %s is %s', async (name, is) => {
  const it = await phone()
  const release = it.hold()
  const pending = apiClients.views.newauth('getuserinfo_url')
  admit(name, '123456')
  release()
  expect((await pending).is).toBe(is)
})
