/*
 * Drives the leave form through the first generation's server to check its login handling and its
 * reading of answers. Requests share one renewal, a login that can't be used leads to the login
 * page, and a save without the success flag leaves the form unsaved.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, control, phone } from '../../tests/harness'
import { stack } from '../pages/pages'

const renewals = 'WebAPI/token'

test('a form that opens with an expired login renews it once for all its requests', async () => {
  const it = await phone()
  it.open('views/wcsq/Apply')
  await expect.element(screen.getByText('陈晓雯')).toBeVisible()
  // Requests that find the login expired wait for the same pending renewal instead of each
  // starting one.
  expect(it.bodies(renewals)).toHaveLength(1)
  const asked = it.sent.map(({ service }) => service).filter((service) => service.startsWith('WebAPI/api/'))
  // Removing duplicates changes nothing, so no service was asked twice.
  expect(asked.toSorted()).toEqual([...new Set(asked)].toSorted())
  expect(stack).toHaveLength(1)
})

test.each([
  ['a refused renewal', renewals, 400],
  ['a login that the server no longer knows', 'WebAPI/api/Common/GetMyInfo', 401],
])('%s leads to the login, after which everything works again', async (_, service, status) => {
  const it = await phone()
  // A 400 fails in the renewal itself, a 401 only afterwards in the request for the user; both end
  // in leadToLogin.
  it.treat(service, () => Response.json({ error_description: '已过期' }, { status }))
  it.open('views/wcsq/Apply')
  await expect.element(screen.getByText('登录超时，请重新登录！')).toBeVisible()
  it.treat(service, 'answer')
  await control('ctr_userName').fill('A001')
  await control('ctr_pwd').fill('123456')
  await screen.getByRole('button', { name: '登录' }).click()
  await expect.element(screen.getByRole('tab', { name: '首页' })).toBeVisible()
  it.open('views/wcsq/Apply')
  await expect.element(screen.getByText('陈晓雯')).toBeVisible()
})

test('only an answer with a true flag counts as saved', async () => {
  const it = await phone()
  it.open('views/wcsq/Apply')
  for (const [name, value] of Object.entries({
    out_area: '杭州',
    out_date: '2026-12-30T09:00',
    out_memo: '拜访',
  })) {
    await control(name).fill(value)
  }
  // The answer has status 200 and even a new id, but no flag.
  it.treat('WebAPI/api/wcsq/addMainInfo', () => Response.json({ executedModel: { oa_hr_out_id: 7 } }))
  await control('saveinfobtn').click()
  await answer('服务器拒绝了此操作')
  await control('nextbtn').click()
  await answer('请先保证基本信息！')
  expect(stack).toHaveLength(1)
  // A refused save must not cost the user what was typed.
  await expect.element(control('out_memo')).toHaveValue('拜访')
})
