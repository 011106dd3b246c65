import { expect, test } from 'vitest'
import { phone } from '../tests/harness'
import { quiteApp } from './core/auth/logins'
import { stack } from './pages/pages'
import { openFirstPages } from './start'

test.each([
  ['', true, 'jqviews/xlogin', {}],
  ['#/views/allApp?a=1&b=%E6%9D%AD', true, 'views/allApp', { a: '1', b: '杭' }],
  ['#/views/allApp', false, 'jqviews/xlogin', {}],
  ['#/views_wf2/Newlogin', false, 'views_wf2/Newlogin', {}],
  ['#/views/%E0%A4%A', true, '/views/%E0%A4%A', {}],
  ['#//', false, 'jqviews/xlogin', {}],
])('the address "%s", signed in: %s, opens %s', async (hash, isSignedIn, path, extras) => {
  await phone()
  if (!isSignedIn) quiteApp()
  openFirstPages(hash)
  expect(stack.map((page) => [page.path, page.extras])).toEqual([[path, extras]])
})
