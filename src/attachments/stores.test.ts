import { expect, onTestFinished, test } from 'vitest'
import * as user from '../../tests/forms'
import { phone } from '../../tests/harness'
import { getSettings } from '../core/settings'

test('only the list that follows an upload is requested at its own address', async () => {
  const it = await phone()
  const { views } = getSettings()
  const { newdgetfileserverurl } = views
  onTestFinished(() => void Object.assign(views, { newdgetfileserverurl }))
  views.newdgetfileserverurl = '/office/views/file/uploaded'
  const executedModel = [{ file_id: 1, file_realname: '病假条.jpg' }]
  it.setResponse('file/uploaded', () => Response.json({ isSucceed: true, executedModel }))

  await user.openNew(it, 'views/qelsqxj/Apply')
  await user.saveNew({ xzxj: '病假' })
  await user.photo()
  await expect.poll(user.screenText).toContain('病假条.jpg')

  it.sent.length = 0
  await user.openAsHandler(it, 'views/qelsqxj/Apply', 'qelsqxj/Apply')
  await expect.poll(() => it.bodies('file/list')).not.toEqual([])
  expect(it.bodies('file/uploaded')).toEqual([])
})
