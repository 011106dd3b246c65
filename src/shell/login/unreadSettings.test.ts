import { afterEach, expect, test, vi } from 'vitest'
import { shown } from '../../platform/dialogs'
import { remembered } from './credentials'
import { checkVersion } from './version'

// A file of its own: settings that have been read once are never asked for again.

afterEach(() => vi.unstubAllGlobals())

test('a start without the settings is no error, and who asks for an update hears of the network', async () => {
  vi.stubGlobal('fetch', async () => Response.json({}))
  localStorage.setItem('savedu', 'U2FsdGVkX18=')
  expect(await remembered('userName')).toBe('')
  localStorage.clear()
  await checkVersion(false)
  expect(shown).toMatchObject({ dialogs: [], toast: '' })
  void checkVersion(true)
  await expect.poll(() => shown.dialogs).toMatchObject([{ message: '网络不给力，请稍后重试' }])
})
