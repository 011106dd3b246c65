/*
 * Simulates a slow step back in the history, during which new pages open and must stay open.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { onScreen } from '../platform/screen'
import { followHistory } from './back'
import { openPage, stack } from './pages'

const painted = () => nextTick().then(onScreen)

test('a page that opens while the history is still going back neither leaves the app nor is closed', async () => {
  const go = vi.spyOn(history, 'go').mockImplementation(() => {})
  followHistory()
  openPage('sheet').open('step')
  await painted()
  stack.splice(0)
  await painted()
  openPage('main')
  await painted()
  openPage('form')
  await painted()
  expect(go.mock.calls).toEqual([[-1]])

  // Ends the pending step at depth 0: with two pages open, one entry is added and nothing is
  // closed.
  history.replaceState(null, '')
  dispatchEvent(new PopStateEvent('popstate'))
  await expect.poll(() => history.state).toEqual({ depth: 1 })
  expect(stack.map(({ path }) => path)).toEqual(['main', 'form'])
})
