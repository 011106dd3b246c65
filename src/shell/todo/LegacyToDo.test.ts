/*
 * Tests the legacy to-do and to-read lists, from their paging to the form that an item opens.
 * Small builders make numbered items, and the mocked services answer from the request body, so the
 * titles on screen reveal which page was asked for. The recorded request bodies then show where
 * paging continued. The last test reaches the same list through the main frame's tab.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, phone, type Sent } from '../../../tests/harness'
import { settled } from '../../../tests/waiting'
import { call, findPage, stack } from '../../pages/pages'

const toDoService = 'WebAPI/api/WorkFlow/getMyWFList'
const toReadService = 'WebAPI/api/WorkFlow/GetWaitReadInfos'

/** A to-do item that arrived in this minute. */
const toDo = (minute: number, item: object = {}) => ({
  appID: 100 + minute,
  appOID: 200 + minute,
  appTID: 'QEL_TESBO_HR_XJSQ',
  originalTime: `2026-08-03 10:${minute}:00`,
  canEditPage: false,
  appTitle: `申请${minute}`,
  appUserName: '陈晓雯',
  appType: '休假申请',
  appBeginTime: '2026-08-03 09:00:00',
  ...item,
})
/**
 * The to-read service names its fields differently, such as `appId` for `appID` and `obj_Title`
 * for `appTitle`, and the list has to map them.
 */
const toRead = (number: number, item: object = {}) => ({
  appId: 100 + number,
  appO_Id: 200 + number,
  appTID: 'QEL_TESBO_HR_XJSQ',
  obj_Title: `通知${number}`,
  userName: '陈晓雯',
  orderType: '休假申请',
  ...item,
})
/**
 * Counts down as the lists do, newest first: `downFrom(40, 3)` is 40, 39, 38.
 */
const downFrom = (last: number, length: number) => Array.from({ length }, (_, at) => last - at)
const titles = () =>
  screen
    .getByText(/^流程标题：/)
    .elements()
    .map((title) => title.textContent)
/**
 * Compares all titles in order, so a duplicate, missing or misplaced row fails too.
 */
const shows = (kind: string, numbers: number[]) =>
  expect.poll(titles, { timeout: 5000 }).toEqual(numbers.map((number) => `流程标题：${kind}${number}`))

const scrollToEnd = () => screen.getByText('加载更多').element().scrollIntoView()

const request = (lastTime: string, setload: number) => ({ count: 10, flag: 1, key: '', lastTime, setload })

test('the to-do list continues from its oldest item, also after a failed reload', async () => {
  const it = await phone()
  const respond = ({ body }: Sent) => {
    const { lastTime, setload } = body as { lastTime: string; setload: number }
    // Characters 14 and 15 of the time are its minutes. After `10:31:00` the next page is 30, 29,
    // 28; a load from the start gives 40 down to 31.
    const numbers = setload === 1 ? downFrom(Number(lastTime.slice(14, 16)) - 1, 3) : downFrom(40, 10)
    return Response.json({ mes: '', wfList: numbers.map((minute) => toDo(minute)) })
  }
  it.setResponse(toDoService, respond)
  const page = it.open('views/toberead')
  await shows('申请', downFrom(40, 10))
  scrollToEnd()
  await shows('申请', downFrom(40, 13))

  // A form notifies the list.
  it.setResponse(toDoService, () => Response.json({ mes: '授权过期' }))
  // This reload is rejected, and the rows loaded before must stay on screen.
  call(page, 'getdaibanlist', '0')
  await answer('授权过期')
  it.setResponse(toDoService, respond)
  await screen.getByText('没有更多了').click()
  await settled()
  await shows('申请', downFrom(40, 13))
  call(page, 'getdaibanlist', '0')
  await shows('申请', downFrom(40, 10))
  // A rejected reload leaves the oldest time at 10:28, so the fourth request repeats it with
  // `setload` 0. Its answer ends at 10:31, from which the fifth continues. The last one is the
  // second notification, which starts over.
  expect(it.bodies(toDoService)).toEqual([
    request('', 0),
    request('2026-08-03 10:31:00', 1),
    request('2026-08-03 10:28:00', 0),
    request('2026-08-03 10:28:00', 0),
    request('2026-08-03 10:31:00', 1),
    request('2026-08-03 10:28:00', 0),
  ])
})

test('the to-read list loads more although the server always starts at the newest', async () => {
  const it = await phone()
  it.setResponse(toReadService, ({ body }) => {
    const { PageSize } = body as { PageSize: number }
    // The second request asks for 20 rows, the 10 known ones and 10 more, and gets all 12. The
    // list has to drop the 10 it already shows and append 2 and 1.
    return Response.json({
      status: true,
      waitList: downFrom(12, Math.min(PageSize, 12)).map((n) => toRead(n)),
    })
  })
  it.open('views/toberead')
  await screen.getByRole('tab', { name: '待阅' }).click()
  await shows('通知', downFrom(12, 10))
  scrollToEnd()
  await shows('通知', downFrom(12, 12))
})

/**
 * The ids are those of item number 1, which both builders make by adding to 100 and 200.
 */
const extras = (viewflag: boolean) => ({ appid: 101, appO_Id: 201, viewflag })

// The flow type selects the form, and an editable request opens `Apply` instead of `Examine`. The
// window suffix stays `Examine` for to-dos even then, and is `View` for items to read.
test.each([
  ['views', '待办', {}, 'xjsq/Examine', 'Examine', true],
  ['views_wf2', '待办', { canEditPage: true }, 'xjsq/Apply', 'Examine', true],
  ['views', '待办', { appTID: 'QEL_TESBO_HR_KQSS' }, 'hr/kqssApprove', 'Examine', true],
  ['views', '待阅', {}, 'xjsq/Examine', 'View', false],
])('%s opens an item of %s with %o at %s', async (set, tab, item, form, window, viewflag) => {
  const it = await phone()
  // Both services return the same variation of the item, so the tab alone decides which list is
  // tested.
  it.setResponse(toDoService, () => Response.json({ wfList: [toDo(1, item)] }))
  it.setResponse(toReadService, () => Response.json({ status: true, waitList: [toRead(1, item)] }))
  it.open(`${set}/toberead`)
  await screen.getByRole('tab', { name: tab }).click()
  const card = screen.getByRole('button', { name: '流程标题：' })
  await expect.element(card).toBeVisible()
  // The form itself is not under test here.
  it.hold()
  await card.click()
  // The id joins form and window without a separator, as in `xjsq/ApplyExamine`.
  expect(stack.at(-1)).toMatchObject({ path: `${set}/${form}`, id: form + window, extras: extras(viewflag) })
})

test('an item whose flow type has no page opens nothing', async () => {
  const it = await phone()
  it.setResponse(toDoService, () => Response.json({ wfList: [toDo(1, { appTID: 'QEL_TESBO_NEW' })] }))
  const page = it.open('views/toberead')
  await screen.getByText('流程标题：').click()
  await answer('此类单据不能在手机上打开')
  // The top of the stack is still the list, so no page was opened over it.
  expect(stack.at(-1)).toBe(page)
})

test("the to-do tab links to the legacy requests and forwards their forms' notifications", async () => {
  const it = await phone()
  it.setResponse(toDoService, () => Response.json({ wfList: [toDo(2), toDo(1)] }))
  it.open('views_wf2/main')
  await screen.getByCSS('[data-tab=toberead]').click()
  await expect.element(screen.getByText('旧版单据')).toBeVisible()
  await settled()
  // The tab itself must not query the legacy service; that waits until the link is followed.
  expect(it.bodies(toDoService)).toEqual([])
  await screen.getByText('旧版单据').click()
  await shows('申请', [2, 1])
  it.setResponse(toDoService, () => Response.json({ wfList: [toDo(1)] }))
  // The notification goes to the tab's page, while the rows are in the list opened from the link.
  // That list must reload and lose item 2.
  call(findPage('toberead'), 'getdaibanlist', '0')
  await shows('申请', [1])
})
