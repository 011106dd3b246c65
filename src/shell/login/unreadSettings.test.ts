/*
 * Answers each fetch with an empty object, so that no usable settings arrive. The remembered name
 * is then empty, a silent update check shows nothing, and a check with messages reports the
 * network failure.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { shown } from '../../platform/dialogs'
import { remembered } from './credentials'
import { checkVersion } from './version'

// In a file of its own, because settings are cached once they have loaded.

afterEach(() => vi.unstubAllGlobals())

test('starting without the settings is no error, and an update check reports the network failure', async () => {
  vi.stubGlobal('fetch', async () => Response.json({}))
  localStorage.setItem('savedu', 'U2FsdGVkX18=')
  expect(await remembered('userName')).toBe('')
  localStorage.clear()
  await checkVersion(false)
  expect(shown).toMatchObject({ dialogs: [], toast: '' })
  // Not awaited, because checkVersion waits for its alert, which nothing here closes.
  void checkVersion(true)
  await expect.poll(() => shown.dialogs).toMatchObject([{ message: '网络不给力，请稍后重试' }])
})
