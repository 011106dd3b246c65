import { createApp, h } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shown } from '../platform/dialogs'
import RichText from './RichText.vue'

const opened = () => windowOpen.mock.calls.map(([address]) => address)

let root: HTMLElement
let app: ReturnType<typeof createApp>
const windowOpen = vi.spyOn(window, 'open').mockReturnValue(null)

function show(html: string) {
  app = createApp(() => h(RichText, { html }))
  app.mount(root)
  return root.firstElementChild!
}

beforeEach(() => {
  root = document.body.appendChild(document.createElement('div'))
})
afterEach(() => {
  app.unmount()
  root.remove()
  windowOpen.mockClear()
  shown.toast = ''
})

test.each([
  '<img src="x:" onerror="top.ran = true">',
  '<script>top.ran = true</script>',
  '<svg><script>top.ran = true</script><animate onbegin="top.ran = true" dur="1s"></svg>',
  '<iframe srcdoc="<script>top.ran = true</script>"></iframe>',
  '<form action="x"><input name="password"><button id="nextbtn">提交</button></form>',
  '<style>body { display: none }</style>',
  '<p class="van-overlay" id="done" data-page="views/main">',
])('of %s only the text stays', async (html) => {
  const shownText = show(`<p>开头</p>${html}<p>结尾</p>`)
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(top).not.toHaveProperty('ran')
  expect(shownText.querySelector('script, svg, iframe, form, input, button, style')).toBeNull()
  expect(shownText.querySelector('[onerror], [class], [id], [data-page]')).toBeNull()
  expect(shownText.textContent).toMatch(/^开头(提交)?结尾$/)
})

test('a < that starts no tag is kept as text', () => {
  const typed = show('CRP<ULN，<b title="a<b">复查</b><img src="x:" onerror="top.ran = true" ')
  expect(typed.textContent).toBe('CRP<ULN，复查<img src="x:" onerror="top.ran = true" ')
  expect(typed.querySelector('b')).not.toBeNull()
})

test('only web links open, and outside the app', async () => {
  const links = show(
    `<a href="https://example.com/药品?a=1"><b>公告</b></a>
     <a href="javascript:top.ran = true">脚本</a>
     <a href="/office/logout">本站</a>
     <map name="m"><area href="tel:10086"></map>`,
  )
  const tap = (css: string) => links.querySelector<HTMLElement>(css)!.click()
  tap('b')
  const address = new URL('https://example.com/药品?a=1').href
  await expect.poll(opened, { timeout: 5000 }).toEqual([address])
  for (const css of ['a:nth-of-type(2)', 'a:nth-of-type(3)', 'area']) tap(css)
  await expect.poll(() => shown.toast).toBe('此链接不能在手机上打开')
  expect(opened()).toEqual([address])
  expect(top).not.toHaveProperty('ran')
})
