/*
 * Checks what a page's container shows when a page fails in its setup, in a page inside it, after
 * mounting, or while its code loads. Each test sets the page source, opens a path and reads the
 * screen; `takeErrors` then tells which errors were reported.
 */
import { expect, test } from 'vitest'
import { h, type VNodeChild } from 'vue'
import { screenText } from '../../tests/userActions'
import { phone, takeErrors } from '../../tests/harness'
import { settled } from '../../tests/waiting'
import { NetworkError } from '../platform/network'
import ChildPage from './ChildPage.vue'
import { loadedViews, setPageSource } from './pages'

/**
 * Returns a function, so the error is thrown when Vue calls the hook and not while the component
 * is defined.
 */
const failing = (message: string) => () => {
  throw new Error(message)
}

test('a page that fails while it is set up says so, with the error that caused it', async () => {
  const it = await phone()
  // Rendering after a failed setup would throw too, but only the first error may be reported.
  const component = { setup: failing('cause'), render: failing('consequence') }
  setPageSource(async () => ({ component }))
  it.open('views/broken')
  await expect.poll(screenText).toContain('页面出错了')
  expect(takeErrors()).toEqual([new Error('cause')])
})

test.each([
  [
    'a page inside it fails',
    { render: (): VNodeChild => ['框架', h(ChildPage, { id: 'tab', path: 'tab' })] },
  ],
  ['only its scrolling fails', { render: (): VNodeChild => '框架', mounted: failing('cause') }],
])('a page stays usable when %s', async (_, component) => {
  const it = await phone()
  // Registered as loaded, because the page source below returns the frame for any path.
  loadedViews.set('views/tab', { component: { setup: failing('cause'), render: () => '' } })
  setPageSource(async () => ({ component }))
  it.open('views/frame')
  await expect.poll(screenText).toContain('框架')
  await settled()
  expect(screenText()).toContain('框架')
  expect(takeErrors()).toEqual([new Error('cause')])
})

// The first two count as network trouble and are not reported; the third is a programming error.
test.each([
  [new TypeError('Failed to fetch dynamically imported module: form.js'), '请检查网络', 0],
  [new NetworkError('TypeError: Failed to fetch'), '请检查网络', 0],
  [new TypeError('path.toReversed is not a function'), '页面出错了', 1],
])('a page that fails with %s shows %s', async (error, message, uncaught) => {
  const it = await phone()
  setPageSource(() => Promise.reject(error))
  it.open('views/qelwcsq/Apply')
  await expect.poll(screenText).toContain(message)
  await settled()
  expect(takeErrors()).toHaveLength(uncaught)
})
