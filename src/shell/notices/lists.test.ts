/*
 * Opens the notice lists in a browser against the test back end and checks their paging, tabs,
 * filter and read marks. A test first changes the back end's tables or responses, then opens a
 * page by its path and taps through it. Results are read from the screen, from the page stack and
 * from the request bodies that the harness has recorded.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, phone, type Phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'

const notice = (name: string) => screen.getByRole('button', { name })
const tab = (name: string) => screen.getByRole('tab', { name })
/**
 * Returns the top page of the stack, which is how the tests see what a tap has opened.
 */
const front = () => {
  const { path, id, extras } = stack.at(-1)!
  return [path, id, extras]
}

/** Sets up one main type with `total` unread notices. */
function publish({ backend: { tables } }: Phone, total: number, document = 0) {
  // After the first two types are removed, index 0 is the former third one, and the new notices
  // belong to it.
  tables.rows('portal_msg_maintype').splice(0, 2)
  const maintype_id = tables.rows('portal_msg_maintype')[0]!.maintype_id!
  const row = { maintype_id, make_date: '2026-08-03 10:15:00', add_pdf_watermarker: document }
  // The full stop ends the number: names match by substring, so '公告1' would also find '公告10。', but
  // '公告1。' doesn't.
  const rows = Array.from({ length: total }, (_, at) => ({
    ...row,
    msgid: at + 1,
    msg_title: `公告${at + 1}。`,
  }))
  // Replaces the rows in place, so the back end's own table changes.
  tables.rows('oa_portal_msg').splice(0, Infinity, ...rows)
}

interface AsyncContent {
  PageIndex?: number
  pageIndex?: number
  FucParms?: { FieldName: string; FieldValue: unknown }[]
}
/**
 * The services name the page number differently, and one has it in a parameter list. The ??
 * operator keeps page 0, which || would skip.
 */
const pageIn = (body: unknown) => {
  const { PageIndex, pageIndex, FucParms } = body as AsyncContent
  return PageIndex ?? pageIndex ?? FucParms?.find(({ FieldName }) => FieldName === 'in_pageindex')?.FieldValue
}

/** Taps the list's footer and returns its text. */
function tapListFooter() {
  // Each poll taps again and so loads another page, until the footer has the expected text. Before
  // the footer exists the result is undefined, and polling goes on.
  const end = document.querySelector<HTMLElement>('button.line')
  end?.click()
  return end?.textContent.trim()
}

// The last column lists the page numbers requested, in order. With 10 notices a page, noticeList's
// limit for 25 notices is Math.ceil(25 / 10) = 3, and the rows with 25 notices end at page 3. The
// numbering differs: two lists go from 0 straight to 2, and one starts at 1.
test.each([
  ['views/qelmainsubpage', 25, 'function/list', [0, 2, 3]],
  ['views_wf2/qelMyYZYH', 25, 'notice/list', [0, 2, 3]],
  ['views_wf2/mainsubpage', 25, 'WebAPI/api/WorkFlow/GetMsgList', [0, 1, 2, 3]],
  ['views/qelmyyzyh/yzyh', 40, 'function/page', [1, 2]],
])('%s shows %i notices page by page', async (path, total, service, pages) => {
  const it = await phone()
  publish(it, total)
  it.open(path)
  await expect.poll(tapListFooter).toBe('没有更多了')
  // One more tap at the end must not add a page to the requests compared below.
  tapListFooter()
  await expect.poll(() => it.bodies(service).map(pageIn)).toEqual(pages)
  // A page shown twice or left out would change this count.
  expect(screen.getByText(/^公告\d+。$/).elements()).toHaveLength(total)
})

test('the home page of the second back end begins with the reports', async () => {
  const it = await phone()
  it.open('views_wf2/qelmainsubpage')
  await notice('月度销售进度').click()
  expect(front()).toEqual([
    'views_wf2/qelreport/myxsjdmonth',
    'qelreport/myxsjdmonth#&ui-state=dialog',
    { reportid: expect.any(Number) },
  ])
  await goBack()
  await tab('公司新闻').click()
  // An unread notice has 'New' in its button's name. The locator is evaluated afresh at each
  // check, so after reading it finds nothing, while the plain title still matches.
  const unread = notice('华东区域季度经营分析会在杭州召开 New')
  await unread.click()
  expect(front()).toEqual(['views_wf2/qelannouncement', 'qelannouncement', { messageid: expect.any(Number) }])
  await goBack()
  await expect.element(unread).not.toBeInTheDocument()
  await expect.element(notice('华东区域季度经营分析会在杭州召开')).toBeVisible()
})

test('the notice list has no tab for the reports, although the server lists them as a type', async () => {
  const it = await phone()
  it.open('views/qelMyYZYH')
  // Waits until the tabs are there. The next check looks just once, and would pass on a page that
  // is still loading.
  await expect.element(tab('公司新闻')).toBeVisible()
  expect(tab('图表报表').elements()).toEqual([])
})

test('without main types there are no reports either', async () => {
  const it = await phone()
  it.backend.tables.rows('portal_msg_maintype').splice(0)
  it.open('views_wf2/qelmainsubpage')
  await expect.element(screen.getByText('暂无消息')).toBeVisible()
  expect(screen.getByRole('tab').elements()).toEqual([])
})

test("the home page requests the user's notices, and opens a document as images", async () => {
  const it = await phone()
  // The third argument makes the single notice a document, so tapping it opens the PDF page rather
  // than the announcement page.
  publish(it, 1, 1)
  it.open('views/qelmainsubpage')
  await notice('公告1。').click()
  expect(front()).toEqual(['views/pdf_view', 'pdf_view', { messageid: 1 }])
  const [user] = it.backend.people
  const [type] = it.backend.tables.rows('portal_msg_maintype')
  // The whole body is compared, including the order and spelling of the parameters, and there must
  // be exactly one request.
  expect(it.bodies('function/list')).toEqual([
    {
      FuncName: 'getmyoamsginfoforpdf',
      FucParms: [
        ['in_dep_id', 'int', user!.dep_id],
        ['in_dep_station_id', 'int', user!.station_id],
        ['in_employee_id', 'int', user!.employee_id],
        ['in_employee_no', 'text', user!.employee_no],
        ['in_portal_msg_subtype', 'int', -1],
        ['in_protal_msg_maintype', 'int', type!.maintype_id],
        ['in_pageindex', 'int', 0],
        ['in_pagesize', 'int', 10],
        ['in_iskn', 'int', 0],
        ['in_title', 'varchar', ''],
      ].map(([FieldName, DBType, FieldValue]) => ({ FieldName, DBType, FieldValue })),
    },
  ])
})

test('regulations are filtered by read status', async () => {
  const it = await phone()
  it.open('views_wf2/qelmyyzyh/yzyh')
  await expect.element(notice('考勤管理制度（修订）')).toBeVisible()
  await notice('未阅').click()
  await button('已读').click()
  await expect.element(notice('差旅费用管理办法')).toBeVisible()
  await expect.element(notice('考勤管理制度（修订）')).not.toBeInTheDocument()
  // Without read records, choosing the same filter again must give an empty list.
  it.backend.tables.rows('oa_portal_msg_read').splice(0)
  await notice('已读').click()
  // The filter button is now called 已读 too, so the choice is looked up inside the dialog.
  await screen.getByRole('dialog').getByRole('button', { name: '已读' }).click()
  await expect.element(screen.getByText('还没有读过的制度')).toBeVisible()
})

test('a rejected page shows its error and skips no notices', async () => {
  const it = await phone()
  // Twelve notices make a page of ten and one of two, so 11 and 12 depend on the second request.
  publish(it, 12)
  it.open('views/mainsubpage')
  await expect.element(notice('公告10。')).toBeVisible()
  it.setResponse('WebAPI/api/WorkFlow/GetMsgList', 'refuse')
  tapListFooter()
  await expect.element(screen.getByRole('status')).toHaveTextContent('服务器拒绝')
  await expect.element(notice('公告10。')).toBeVisible()
  it.setResponse('WebAPI/api/WorkFlow/GetMsgList', 'answer')
  // Must request the rejected page again. Had the failure counted as a loaded page, notices 11 and
  // 12 would never appear.
  tapListFooter()
  await expect.element(notice('公告12。')).toBeVisible()
})
