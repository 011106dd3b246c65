/*
 * Checks in a real browser how dialogs, stacked pages and quick taps behave. The first tests cover
 * overlays, scrolling and the header; the `describe.each` block then runs the same double taps
 * with a mouse and with a finger. Those tests measure a target with `middle` while time still
 * runs, stop the clock, and then tap bare coordinates, so a tap hits whatever lies there at that
 * moment. Timeouts stand still until a test advances them or restores the real clock.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { cdp, page as screen, type Locator } from 'vitest/browser'
import { stack } from '../src/pages/pages'
import { alert, choose, confirm, during, shown } from '../src/platform/dialogs'
import { addRow, fill, openNew, press, saveNew, settled, submitRow, visibleElements } from './forms'
import { answer, button, control, phone } from './harness'
import { openingsOf } from './sweep/openings'

test('a message shown during a loading overlay can be read and answered', async () => {
  await phone()
  const rest = Promise.withResolvers<void>()
  const read = Promise.withResolvers<void>()
  // Two promises steer the work under the overlay: `read` lets the message appear, and `rest`
  // keeps the work unfinished after it is answered. It is not awaited, because it cannot finish
  // before `rest` does.
  void during('保存中...', () => read.promise.then(() => alert('服务器拒绝')).then(() => rest.promise))
  await expect.element(screen.getByText('保存中...')).toBeVisible()
  read.resolve()
  await answer('服务器拒绝')
  await expect.element(screen.getByText('保存中...')).toBeVisible()
  rest.resolve()
})

test('the page does not light up between two dialogs', async () => {
  await phone()
  void alert('服务器拒绝')
  void alert('保存成功')
  await answer('服务器拒绝')
  await expect.element(screen.getByText('保存成功')).toBeVisible()
  // A backdrop that faded out and in again between the dialogs would be below 1 here.
  expect(getComputedStyle(document.querySelector('.van-overlay')!).opacity).toBe('1')
})

test('a list opens at the current choice, and what is searched for shows from its top', async () => {
  await phone()
  const rows = Array.from({ length: 60 }, (_, row) => ({ text: `${row + 1}号` }))
  // `current` counts from 0, so 49 is the row 50号.
  void choose(rows, { current: 49 })
  await expect.element(button('50号')).toBeInViewport()
  await screen.getByRole('searchbox').fill('1')
  // 1号 is the first row, so it is in view only if the list has left its place around row 50.
  await expect.element(button('1号')).toBeInViewport()
})

test('a covered page is not rendered, and keeps its scroll position', async () => {
  const it = await phone()
  const executedModel = Array.from({ length: 50 }, (_, row) => ({ cp_name: `产品${row}`, cp_jc: row }))
  it.setResponse('*', () => Response.json({ isSucceed: true, executedModel }))
  const below = it.open('views/qelselect/xs_hd_tgcpxz')
  // The 41st row lies far enough down that clicking it scrolls the list, which gives a position
  // worth keeping.
  await screen.getByRole('checkbox').nth(40).click()
  const list = document.querySelector('main')!
  const place = list.scrollTop
  expect(place).toBeGreaterThan(0)
  const above = below.open('nowhere')
  await expect.element(screen.getByText('此功能正在开发中')).toBeVisible()
  expect(list.checkVisibility()).toBe(false)
  above.close()
  await expect.element(screen.getByRole('checkbox').nth(40)).toBeInViewport()
  expect(list.scrollTop).toBe(place)
})

test('a long status wraps in the header', async () => {
  const it = await phone()
  const { extras } = openingsOf(it.backend, 'views/qelwcsq/Examine').at(-1)!
  const status = '等待浙江省区经理周敏、人事专员李静、会计杨帆和华东商务代表姜海燕会签'
  // `openingsOf` has just created this request, which makes it the newest instance. Its status has
  // to be replaced before the page opens and reads it.
  Object.assign(it.backend.flows.views.instances.at(-1)!, { status })
  it.open('views/qelwcsq/Examine', extras)
  await expect.element(screen.getByText(status)).toBeVisible()
  const header = document.querySelector('header')!
  // Text that did not wrap would make the header's content wider than the window.
  expect(header.scrollWidth).toBe(innerWidth)
})

/** An element's centre in browser coordinates; the app runs in an iframe. */
async function middle(of: Locator) {
  await expect.element(of).toBeVisible()
  // An element that is still sliding in would be measured in the wrong place. A cancelled
  // animation rejects `finished`, hence allSettled.
  await Promise.allSettled(document.getAnimations().map(({ finished }) => finished))
  const { x, y, width, height } = of.element().getBoundingClientRect()
  const frame = frameElement!.getBoundingClientRect()
  // The iframe may be shown scaled. If it is 200 wide outside and 400 inside, the scale is 0.5,
  // and an inner x of 100 lies 50 to the right of the frame's edge.
  const scale = frame.width / innerWidth
  return { x: frame.x + (x + width / 2) * scale, y: frame.y + (y + height / 2) * scale }
}

type Tap = (at: { x: number; y: number }, clickCount: number) => Promise<void>

const mouse: Tap = async (at, clickCount) => {
  for (const type of ['mousePressed', 'mouseReleased'] as const) {
    await cdp().send('Input.dispatchMouseEvent', { type, ...at, button: 'left', clickCount })
  }
}
const finger: Tap = async (at) => {
  // Listens before the touch is sent, so that the click cannot be missed, and in the capture phase
  // on the window, so that no handler further down can hide it.
  const tapped = new Promise((resolve) => addEventListener('click', resolve, { capture: true, once: true }))
  // Both events carry the same time, in seconds, so a slow machine cannot turn the tap into a long
  // press.
  const timestamp = Date.now() / 1000
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at], timestamp })
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
  await tapped
}

/** No time passes between two taps, however slow the machine is. */
const stopTheClock = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })

describe.each(Object.entries({ mouse, finger }))('a double tap with the %s', (_, tap) => {
  // Also restores the clock when a test fails halfway.
  afterEach(() => vi.useRealTimers())

  test('does not answer the dialog that its first tap has opened; the next tap does', async () => {
    await phone()
    const answers: string[] = []
    // Both questions are asked at once. The second replaces the first in the same place, so the
    // second tap falls on its 是.
    for (const row of ['一', '二']) void confirm(`删除第${row}行?`).then(() => answers.push(row))
    const yes = await middle(button('是'))
    stopTheClock()
    await tap(yes, 1)
    await tap(yes, 2)
    expect([answers, shown.dialogs.length]).toEqual([['一'], 1])
    await vi.advanceTimersByTimeAsync(500)
    await tap(yes, 1)
    expect(answers).toEqual(['一', '二'])
  })

  test('turns a page with each tap', async () => {
    const it = await phone()
    it.open('views_wf2/qelreport/myxsje', { reportid: 1 })
    const next = await middle(control('nextbtn'))
    stopTheClock()
    // Starting from page 1, four taps that all count lead to page 5.
    for (const count of [1, 2, 3, 4]) await tap(next, count)
    expect(screen.getByRole('status').element().textContent).toBe('第 5 页')
    vi.useRealTimers()
  })

  test('deletes one row, although the next one moves up', async () => {
    const it = await phone()
    await openNew(it, 'views/qelkhbfyqss/Apply')
    await saveNew({ flow_title: '疫情备案', flow_archname: '浙江档案室', reason: '疫情' })
    for (const cppicker1 of ['感冒灵颗粒', '板蓝根颗粒', '银黄颗粒']) await addRow('折扣积分', { cppicker1 })
    const removal = await middle(button('删除').first())
    stopTheClock()
    await tap(removal, 1)
    // Animation frames are not faked, so this wait works while timeouts stand still. The second
    // tap must come after the next row has moved up under it.
    while (button('删除').elements().length > 2) await new Promise(requestAnimationFrame)
    await tap(removal, 2)
    await vi.advanceTimersByTimeAsync(300)
    await tap(removal, 3)
    await vi.advanceTimersByTimeAsync(300)
    await tap(removal, 4)
    // `settled` waits for the app, whose timeouts would not fire on a stopped clock.
    vi.useRealTimers()
    await settled()
    // Four taps in one unbroken series remove one of the three rows.
    expect(it.backend.tables.rows('oa_xs_khbfss_zkjf')).toHaveLength(2)
  })

  test('opens a photo, which stays open', async () => {
    const it = await phone()
    await openNew(it, 'views/qelkhbfjl/Apply')
    const texts = { visit_result: '已达成', client_idea: '价格偏高', market_memo: '竞品在做买赠' }
    await saveNew({ zdmc: '百姓缘大药房文三路店', ...texts })
    await press('addgx')
    await fill({ gx_memo: '店员首推' })
    await submitRow()
    await screen.getByCSS('.btndownload').click()
    await press('拍照')
    await answer('上传成功')
    const photo = await middle(screen.getByCSS('.tile img'))
    stopTheClock()
    await tap(photo, 1)
    await tap(photo, 2)
    // Gives a delayed closing the time to happen before the check.
    await vi.advanceTimersByTimeAsync(300)
    expect(visibleElements('.van-image-preview')).toHaveLength(1)
  })

  test('closes an open row, but not its page', async () => {
    const it = await phone()
    await openNew(it, 'views/qelwdrwjhzj/Examine')
    await press('addchanp')
    const back = await middle(button('返回'))
    stopTheClock()
    await tap(back, 1)
    await tap(back, 2)
    // The row's form is gone, while the page that held it is still on the stack.
    expect([stack.length, visibleElements('[data-rows]')]).toEqual([1, []])
  })

  test('saves a stored request once', async () => {
    const it = await phone()
    await openNew(it, 'views/qelkhbfyqss/Apply')
    await saveNew({ flow_title: '疫情备案', flow_archname: '浙江档案室', reason: '疫情' })
    const save = await middle(control('saveinfobtn'))
    stopTheClock()
    await tap(save, 1)
    await tap(save, 2)
    vi.useRealTimers()
    await settled()
    expect(it.bodies('record/update')).toHaveLength(1)
  })

  test('ticks two rows at their border', async () => {
    const it = await phone()
    it.open('views/qelselect/xs_hd_tgcpxz')
    const rows = screen.getByCSS('main label')
    const [{ x, y }, next] = [await middle(rows.first()), await middle(rows.nth(1))]
    // For rows of equal height, the border lies halfway between their centres. Taps 5 pixels to
    // either side are near enough for a double tap, yet hit different rows.
    const border = (y + next.y) / 2
    stopTheClock()
    await tap({ x, y: border - 5 }, 1)
    await tap({ x, y: border + 5 }, 2)
    expect(document.querySelectorAll(':checked')).toHaveLength(2)
  })

  test('ticks and unticks, and leaves the rest of the screen tappable', async () => {
    const it = await phone()
    it.open('views/qelselect/xs_hd_tgcpxz')
    const row = await middle(screen.getByCSS('main label').first())
    const done = await middle(control('done'))
    const title = await middle(screen.getByRole('heading'))
    stopTheClock()
    await tap(row, 1)
    await tap(row, 2)
    expect(document.querySelector(':checked')).toBeNull()
    // No time has passed since the double tap. The dialog that `done` opens shows that taps
    // elsewhere are not held back.
    await tap(title, 1)
    await tap(done, 1)
    expect(shown.dialogs).toHaveLength(1)
  })
})
