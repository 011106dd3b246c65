import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { control, phone } from '../../../tests/harness'
import { getToken } from '../auth/logins'

const unauthorized = () => new Response('', { status: 401 })

test('an expired session opens the login, and a late 401 does not end the new session', async () => {
  const it = await phone()
  const lateResponse = Promise.withResolvers<void>()
  it.setResponse('flow/chart', () => lateResponse.promise.then(unauthorized))
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await screen.getByRole('tab', { name: '流程图' }).click()
  it.setResponse('function/list', unauthorized)
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await expect.element(control('ctr_userName')).toBeVisible()
  expect(getToken()).toBeUndefined()

  await it.signIn('A002')
  lateResponse.resolve()
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(getToken()).toBeDefined()
})
