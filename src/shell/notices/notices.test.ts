/*
 * Tests the pages that show a single notice, its attachments or its document. Most tests pick a
 * notice from the back end's tables, replace the responses of some services, and open a page with
 * the notice's id. They cover retrying after errors, read marks, missing ids, and documents shown
 * as images, drawn on canvases or handed to the system viewer. Besides the screen, they check the
 * recorded requests.
 */
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { pdfOf } from '../../../backend/subjects/notices/documents'
import { answer, button, phone, type Phone } from '../../../tests/harness'
import { getToken, setToken } from '../../core/auth/logins'
import { getSettings } from '../../core/settings'
import { shown } from '../../platform/dialogs'

/**
 * The title must exist in the test data; otherwise the tests fail when they read its msgid.
 */
const notice = ({ backend: { tables } }: Phone, title: string) =>
  tables.find('oa_portal_msg', 'msg_title', title)!
const marks = (it: Phone) => it.bodies('notice/toread').length

// The two numbers count the read marks sent after the refusal and after the notice is shown. Pages
// that mark a notice once it has loaded go from 0 to 1. The grid-sheet page has sent its mark even
// though loading failed, and must not repeat it on retry. The legacy page sends none.
test.each([
  ['views/qelannouncement', 'notice/details', [0, 1]],
  ['views_wf2/qelannouncement', 'record/single', [0, 1]],
  ['jqviews/qel_announcement', 'notice/details', [1, 1]],
  ['views/announcement', 'WebAPI/api/WorkFlow/GetMsgDetail', [0, 0]],
])('%s can retry rejected requests', async (path, service, [marksRefused, marksShown]) => {
  const it = await phone()
  const { msgid } = notice(it, '关于规范外出和出差申请的通知')
  // Both attachment services are refused, so that one test fits pages that use either.
  const services = [service, 'file/list', 'WebAPI/api/Common/GetFileInfoList']
  for (const refused of services) it.setResponse(refused, 'refuse')
  // The pages differ in the name under which they take the id, so both are given.
  it.open(path, { msgid, messageid: msgid })
  await expect.element(screen.getByText('服务器拒绝')).toBeVisible()
  // The number of error dialogs varies by page, and open ones have to be answered before the retry
  // buttons are used.
  while (shown.dialogs.length) await answer('服务器拒绝')
  await expect.element(button('重试')).toBeVisible()
  await expect.element(button('附件没有加载成功，点按重试')).toBeVisible()
  expect(marks(it)).toBe(marksRefused)
  for (const refused of services) it.setResponse(refused, 'answer')
  // The notice and its attachments load separately, so each has its own retry button.
  await button('重试').click()
  await button('附件没有加载成功，点按重试').click()
  await expect.element(screen.getByRole('heading', { name: '关于规范外出和出差申请的通知' })).toBeVisible()
  await expect.element(screen.getByText('未经审批的外出按缺勤处理')).toBeVisible()
  await expect.element(screen.getByText('外出和出差申请填写说明.pdf')).toBeVisible()
  // The mark isn't awaited by the code that loads the notice, so it may be sent after the content
  // appears.
  await expect.poll(() => marks(it)).toBe(marksShown)
})

test.each(['views/qelannouncement', 'views/pdf_view', 'jqviews/qel_announcement', 'jqviews/qel_pdf_view'])(
  '%s accepts a bare array of attachments, and does not mistake other responses for an empty one',
  async (path) => {
    const it = await phone()
    const { msgid } = notice(it, '终端拜访管理规程')
    it.setResponse('file/list', 'nonsense')
    it.open(path, { msgid, messageid: msgid })
    const retry = button('附件没有加载成功，点按重试')
    await expect.element(retry).toBeVisible()
    // The null must be skipped without losing the real attachment after it.
    it.setResponse('file/list', () => Response.json([null, { file_id: 1, file_realname: '说明.pdf' }]))
    await retry.click()
    await expect.element(screen.getByText('说明.pdf')).toBeVisible()
  },
)

test('a notice without attachments has no attachments section', async () => {
  const it = await phone()
  it.open('views/qelannouncement', { messageid: notice(it, '办公区消防演练安排').msgid })
  await expect.element(screen.getByText('本周五下午三点进行消防演练')).toBeVisible()
  // Waits for the attachment request; before it, the section would be missing in any case and the
  // next check would prove nothing.
  await expect.poll(() => it.bodies('file/list')).toHaveLength(1)
  await expect.element(screen.getByText('附件')).not.toBeInTheDocument()
})

test.each(['jqviews/qel_announcement', 'jqviews/qel_pdf_view'])('%s requires a notice id', async (path) => {
  const it = await phone()
  it.open(path)
  await answer('无法获取MsgID')
  // Without an id the page must stop before it sends any request.
  expect(it.sent).toEqual([])
})

/** A token full of characters that need escaping in a URL. */
const passToken = 'a+b/c=&d#e %'

test('a document is shown as page images, in order', async () => {
  const it = await phone()
  setToken({ ...getToken(), refresh_token: passToken })
  const { jqviews } = getSettings()
  // The settings object is shared, so the address is kept here and put back at the end of the
  // test.
  const address = jqviews.pdfviewer_by_GetJpg_url
  // The data URL ends in '#', so the query that the page appends falls into the fragment: the
  // image loads without a server, and src still holds the query for checking.
  jqviews.pdfviewer_by_GetJpg_url = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg"/>')}#`
  it.setResponse('notice/pictures', () => Response.json({ isSucceed: true, executedModel: [7, 'x&y', 5] }))
  it.open('jqviews/qel_pdf_view', { msgid: 1 })
  const pictures = screen.getByRole('img')
  // Waits for the third picture, because the list below is read just once.
  await expect.element(pictures.nth(2)).toBeInTheDocument()
  const asked = pictures.elements().map((picture) => {
    // Decoding the query must restore 'x&y' and the token exactly; unescaped, the '&' would split
    // the value in two.
    const query = new URLSearchParams((picture as HTMLImageElement).src.split('?')[1])
    return Object.fromEntries(query)
  })
  expect(asked).toEqual(['7', 'x&y', '5'].map((jpgid) => ({ jpgid, DownloadToken: passToken })))
  jqviews.pdfviewer_by_GetJpg_url = address
})

const canvases = () => [...document.querySelectorAll('canvas')]
/** Whether the upper part of a page has dark pixels. */
const hasInk = (canvas: HTMLCanvasElement) =>
  canvas
    .getContext('2d')!
    .getImageData(0, 0, 1190, 600)
    .data.some((shade, at) => at % 4 === 0 && shade < 99)

test('a document is rendered on the phone', async () => {
  const it = await phone()
  setToken({ ...getToken(), refresh_token: passToken })
  const file = notice(it, '终端拜访管理规程')
  const service = 'report/bbapi248/api/PdfViewer/ViewByPortalMsgID'
  it.setResponse(service, 'refuse')
  it.open('views/pdf_view_bak', { messageid: file.msgid })
  await expect.element(button('重试')).toBeVisible()
  // A function creates a new Response for each request, since a response body can be read only
  // once.
  it.setResponse(service, () => new Response(pdfOf(file)))
  await button('重试').click()
  await expect
    .poll(() => canvases().map(({ id, width, height }) => [id, width, height]), { timeout: 20_000 })
    .toEqual([0, 1, 2].map((at) => [`canvas_${at}`, 1190, 1684]))
  await expect.poll(() => canvases().map(hasInk)).toEqual([true, true, true])
  // Index 0 is the refused request and index 1 the retry. The id is sent as a string, and the
  // token unescaped.
  expect(it.bodies(service)[1]).toEqual({ msgid: String(file.msgid), DownloadToken: passToken })
})

test('a document that cannot be rendered opens in the system viewer', async () => {
  const it = await phone()
  // The mock keeps the browser from really downloading and records the clicked link, whose
  // download name is checked below.
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  // This is a PDF header with nothing after it, so rendering has to fail.
  it.setResponse('report/bbapi248/api/PdfViewer/ViewByPortalMsgID', () => new Response('%PDF-9.9'))
  it.open('views/oa_common_pdfviewer_mob', { msgid: 7 })
  await expect.poll(() => save.mock.contexts, { timeout: 20_000 }).toMatchObject([{ download: '公告7.pdf' }])
  await expect.element(button('打开文件')).toBeVisible()
  // The spy sits on the prototype shared by all links, so it has to be removed for later tests.
  save.mockRestore()
})
