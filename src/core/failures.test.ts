/*
 * Checks how failures surface: an error thrown in a page hook ends as a toast, a missing setting
 * as an alert that names it. Settings parsing is tested directly, without starting the app.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, phone, takeErrors } from '../../tests/harness'
import { shown } from '../platform/dialogs'
import { parseSettings, getSettings } from './settings'

test('an error thrown by a hook is shown to the user', async () => {
  const it = await phone()
  it.open('views/allApp').beforeBack(() => {
    throw new Error('钩子坏了')
  })
  await button('返回').click()
  await expect.element(screen.getByText('程序出错，操作没有完成：钩子坏了')).toBeVisible()
  expect(takeErrors()).toHaveLength(1)
})

test('a missing setting is reported by name', async () => {
  const it = await phone()
  const { views_wf2 } = getSettings()
  const { wf_startflow_url } = views_wf2
  // The settings object is shared and changed in place, so the deleted address is put back even
  // when an assertion fails.
  onTestFinished(() => void Object.assign(views_wf2, { wf_startflow_url }))
  Reflect.deleteProperty(views_wf2, 'wf_startflow_url')
  it.open('views_wf2/NewallApp')
  await answer('缺少 views_wf2.wf_startflow_url')
  // The empty toast shows that a missing setting takes the alert branch alone.
  expect([takeErrors().length, shown.toast]).toEqual([1, ''])
})

test('an empty response is rejected as settings, and the override section is merged over views', () => {
  expect(() => parseSettings({})).toThrow('not the settings')
  const { views, override, app } = parseSettings({
    views: { client_id: 'usual', client_secret: 'usual' },
    override: { client_id: 'other' },
  })
  // The override section wins for client_id, while client_secret, which it lacks, falls back to
  // the one in views.
  expect([views.client_id, override.client_id, override.client_secret]).toEqual(['usual', 'other', 'usual'])
  expect(app.credential_passphrase).toBe('')
})
