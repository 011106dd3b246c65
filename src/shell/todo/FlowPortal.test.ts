/*
 * Tests the portal's request lists in a browser against mocked answers. The first tests change an
 * array of rows that the mocked server slices into pages, and check which rows and which scroll
 * position survive a refresh. The toast tests read the shared `shown.toast`, which they clear
 * before each step so that an earlier message can't satisfy the next check. The last test measures
 * how a title breaks across lines.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, phone, type Phone } from '../../../tests/harness'
import { settled } from '../../../tests/waiting'
import { fire, stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const item = (number: number) => screen.getByText(`申请${number}号`, { exact: true })
const items = () => screen.getByText(/^申请\d+号$/).elements()
/** Clicks without scrolling, which would itself load more. */
const tap = (name: string) => (button(name).element() as HTMLElement).click()

/** Mocks a server with this many pending requests, which the test can remove. */
function waiting(it: Phone, length: number) {
  // The handler slices this array anew on each request, so a test can splice, push or blank rows
  // after the call and the next load will see it.
  const rows: (object | null)[] = Array.from({ length }, (_, at) => ({
    flow_title: `申请${at + 1}号`,
    mobile_direct_view_name: 'mytmpsave',
  }))
  // Calling this again puts the paged answers back after a test has set a failing one.
  const serve = () =>
    it.setResponse('function/list', ({ body }) => {
      const { FucParms } = body as { FucParms: { FieldName: string; FieldValue: number }[] }
      const index = FucParms.find(({ FieldName }) => FieldName === 'in_pageindex')!.FieldValue
      // Pages hold 30 rows and count from 0, so 61 rows give pages of 30, 30 and 1.
      const ExecutedModel = { Data: rows.slice(index * 30, (index + 1) * 30) }
      return Response.json({
        isSucceed: true,
        executedModel: [{ out_result: { IsSucceed: true, ExecutedModel } }],
      })
    })
  serve()
  return { rows, serve }
}

test('a handled request leaves the list, and the scroll position is kept', async () => {
  const it = await phone()
  const { rows, serve } = waiting(it, 61)
  const portal = it.open('jqviews/qel_myflowportal')
  // The first page is there already, so the two clicks bring the list to 60 and then 61 rows.
  for (const length of [60, 61]) {
    await expect.element(button('加载更多')).toBeInTheDocument()
    tap('加载更多')
    await expect.poll(items).toHaveLength(length)
  }
  // `position` is the index in `rows`, which drifts from the number in the title: once 51 is
  // removed from index 50, 52 sits there.
  async function dealWith(number: number, position: number) {
    await item(number).click()
    await expect.element(screen.getByText('没有暂存的单据')).toBeVisible()
    // The row has to go before the event is fired, or the refresh would read it again. The form is
    // still on top of the list at that moment.
    rows.splice(position, 1)
    fire(portal, 'freshlist')
    stack.at(-1)?.close()
    await expect.element(item(number)).not.toBeInTheDocument()
  }

  await dealWith(51, 50)
  await expect.element(screen.getByText(/加载更多|没有更多了/)).toBeInTheDocument()
  await expect.element(item(52)).toBeInViewport()
  expect(items()).toHaveLength(60)

  // A row that has moved up to an already loaded page must not be skipped.
  rows.push({ flow_title: '申请62号' })
  // The refresh now fails. Request 62 was at index 60, on the third page, and moves to index 59,
  // on the second, when 52 is removed. The retry has to find it there.
  it.setResponse('function/list', 'nonsense')
  await dealWith(52, 50)
  await expect.element(item(53)).toBeInViewport()
  await expect.element(button('没有加载成功，点按重试')).toBeInTheDocument()
  serve()
  tap('没有加载成功，点按重试')
  await expect.element(item(62)).toBeInTheDocument()
})

test('a full page with a missing row shows the other rows and the link to the legacy requests', async () => {
  const it = await phone()
  // The server still sends 30 entries, one of them null, so 29 titles are expected.
  waiting(it, 30).rows[1] = null
  it.open('jqviews/qel_myflowportal')
  await expect.poll(items).toHaveLength(29)
  await expect.element(screen.getByText('旧版单据')).toBeInViewport({ ratio: 1 })
})

const hasToast = () => expect.poll(() => shown.toast, { timeout: 10_000 }).toBe('数据更新完毕')

test('every load from the start ends with a toast, a refresh by a form without one', async () => {
  const it = await phone({ account: 'A002' })
  const portal = it.open('jqviews/qel_myflowportal')
  await hasToast()
  it.setResponse('function/list', 'nonsense')
  await screen.getByRole('tab', { name: '待办工作' }).click()
  await expect.element(button('重新加载')).toBeVisible()
  it.setResponse('function/list', 'answer')
  for (const name of ['重新加载', '待办工作']) {
    // Without this, the toast of the previous load would end the poll at once.
    shown.toast = ''
    await screen.getByText(name, { exact: true }).first().click()
    await hasToast()
  }
  shown.toast = ''
  fire(portal, 'freshlist')
  // Absence can't be polled for, so the test waits for things to settle before it looks.
  await settled()
  expect(shown.toast).toBe('')
})

test('a list that the user has left meanwhile loads without a toast', async () => {
  const it = await phone({ account: 'A002' })
  it.open('jqviews/qel_myflowportal')
  await hasToast()
  // Keeps the answer for the drafts tab back until `release` is called, after the user has moved
  // on.
  const release = it.hold()
  await screen.getByRole('tab', { name: '我的拟稿' }).click()
  await expect.poll(() => it.bodies('function/list')).toHaveLength(2)
  // This hold ends at once, so the next tab can load while the drafts are still waiting.
  it.hold()()
  shown.toast = ''
  await screen.getByRole('tab', { name: '流程查询' }).click()
  await hasToast()
  shown.toast = ''
  release()
  await settled()
  expect(shown.toast).toBe('')
})

const days = () => screen.getByText('2026-12-25').elements()

test('the date in a title stays on one line, wherever the line ends', async () => {
  const it = await phone()
  // The prefix grows from 0 to 19 characters, which moves the date along the line and past its end
  // in small steps.
  const titles = Array.from({ length: 20 }, (_, at) => ({ flow_title: `${'申'.repeat(at)}(2026-12-25)` }))
  waiting(it, 0).rows.push(...titles)
  it.open('jqviews/qel_myflowportal')
  await expect.poll(days).toHaveLength(20)
  for (const day of days()) {
    const range = new Range()
    const text = day.lastChild as Text
    range.setStart(text, text.data.indexOf('2026'))
    range.setEnd(text, text.data.indexOf('2026') + 10)
    // A range has a client rectangle for each line its text runs over, so a date broken in two
    // would give more than one. The range covers the 10 characters of the date.
    expect(range.getClientRects()).toHaveLength(1)
  }
})
