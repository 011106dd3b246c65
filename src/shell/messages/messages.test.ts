/*
 * Drives the message box and its composers in a browser against a demo server, for both the newer
 * and the legacy service. `setResponse` makes a service refuse, lose or delay its response,
 * `bodies` returns the requests it received, and the backend's tables show what was really stored.
 * Many steps wait for a dialog or a request before going on, because the pages work
 * asynchronously.
 */
import { watch } from 'vue'
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone, type Phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
import { isPastRecall } from './newMailbox'

const card = (text: string) => screen.getByRole('article').filter({ hasText: text })
const tab = (name: string) => screen.getByRole('tab', { name })
const netCall = (member: string) => `WebAPI/api/NetCall/${member}`
const send = () => control('done').click()
const isUnfinished = () => expect.element(screen.getByText('发送没有完成')).toBeVisible()
/**
 * A single entry on the stack means that the composer is gone and the message box is on top again.
 */
const isClosed = () => expect.poll(() => stack).toHaveLength(1)

/** Finds a row in the demo server's tables. */
const find = ({ backend }: Phone, table: string, column: string, value: string | number) =>
  backend.tables.rows(table).find((row) => String(row[column]).includes(String(value)))!

test('a reply goes to all receivers and stays in the composer until it has arrived', async () => {
  const it = await phone()
  it.open('views/Newxunhu')
  await card('陈列照片').getByRole('button', { name: '回复' }).click()
  await expect.element(control('jieshouren')).toHaveValue('陈晓雯,王建国')
  await send()
  await answer('请填写消息内容！')
  // The quotes, the backslash and the line break must come through the JSON encoding unchanged.
  const text = `it's "50\\60"\n明天见`
  await control('content').fill(text)

  // A refusal and a lost request must both leave the composer open with its text, so that the same
  // message can be sent again.
  it.setResponse('message/save', 'refuse')
  await send()
  await answer('服务器拒绝')
  it.setResponse('message/save', 'lose')
  await send()
  await expect.element(screen.getByText('网络不给力')).toBeVisible()
  await expect.element(screen.getByText('发送没有完成')).toBeVisible()
  // Not awaited, because goBack waits for the dialog that the next line answers.
  void goBack()
  await answer('消息还没有发出', '否')
  await expect.element(control('content')).toHaveValue(text)

  it.setResponse('message/save', 'answer')
  // Looking up the element once allows two clicks in the same tick, before the page can react to
  // the first.
  const done = control('done').element() as HTMLElement
  // A second tap sends nothing more.
  done.click()
  done.click()
  await expect.element(tab('已发')).toHaveAttribute('aria-selected', 'true')
  await expect.element(card('明天见')).toBeVisible()
  expect(stack).toHaveLength(1)
  const { employee_id, station_id, dep_id } = it.backend.people[0]!
  const [, boss] = it.backend.people
  const receiver = (person: typeof boss) => ({
    RecUserEmployeeID: person!.employee_id,
    RecUserEmployeeNO: person!.employee_no,
    RecUserEmployeeName: person!.employee_name,
    RecEmployeeStationID: person!.station_id,
    RecEmployeeStationName: person!.station_name,
    RecEmployeeDeptID: person!.dep_id,
    RecEmployeeDeptName: person!.dep_name,
    IsRead: false,
    IsCollecting: false,
  })
  // All three attempts, the refused, the lost and the answered one, must send this same body. A
  // second message from the double tap would show up as a fourth entry. `PrevMsgID` ties the reply
  // to the message it answers.
  const message = {
    CreatorUserEmployeeID: employee_id,
    CreatorUserEmployeeNO: 'A001',
    CreatorUserEmployeeName: '陈晓雯',
    CreatorEmployeeStationID: station_id,
    CreatorEmployeeStationName: '杭州销售代表',
    CreatorEmployeeDeptID: dep_id,
    CreatorEmployeeDeptName: '浙江省区',
    Content: text,
    IsCancel: false,
    Recivers: [receiver(it.backend.people[0]), receiver(boss)],
    MediaIs: [],
    PrevMsgID: find(it, 'oa_chat_msg', 'content', '陈列照片').msgid,
  }
  // The order of the fields counts, too.
  expect(JSON.stringify(it.bodies('message/save'))).toBe(JSON.stringify([message, message, message]))
})

// Each row gives the page, a text in the message to answer, the table that stores messages, and
// the services that save a message and list the sent ones.
test.each([
  ['Newxunhu', '陈列照片', 'oa_chat_msg', 'message/save', 'message/sent'],
  ['zuzar', '借资', 'netcall_msg', netCall('savexunhu'), netCall('GetYFTopList')],
])(
  '%s sends a message once, whichever response is lost',
  async (box, replyRecipients, table, saving, listing) => {
    const it = await phone()
    // Counts in the server's table, since the page cannot know whether a message was stored when
    // the response is lost.
    const copies = () => it.backend.tables.rows(table).filter(({ content }) => content === '好的').length
    async function reply() {
      await tab('未阅').click()
      await card(replyRecipients).getByRole('button', { name: '回复' }).click()
      await control('content').fill('好的')
      await send()
    }
    it.open(`views/${box}`)

    // With `loseAnswer` the server stores the message but its response is lost; with `lose`
    // nothing is stored. Here the sent list is unavailable too, so the composer cannot find out
    // that the message has arrived.
    it.setResponse(saving, 'loseAnswer')
    it.setResponse(listing, 'lose')
    await reply()
    await isUnfinished()
    await send()
    // The second attempt asks for the sent list again. While that fails, it must not save the
    // message once more.
    await expect.poll(() => it.bodies(listing)).toHaveLength(2)
    it.setResponse(listing, 'answer')
    // Now the list can be read and contains the message, so the composer closes without another
    // copy.
    await send()
    await isClosed()
    await expect.element(card('好的')).toBeVisible()
    expect(copies()).toBe(1)

    // The first message must not be mistaken for a second one with the same text. Only the time tells them apart, and a
    // server may store it in whole seconds.
    await new Promise((resolve) => setTimeout(resolve, 1000))
    it.setResponse(saving, 'lose')
    await reply()
    await isUnfinished()
    // This time the first attempt stored nothing, so the next one has to save. The lost response
    // leaves only the sent list to confirm it.
    it.setResponse(saving, 'loseAnswer')
    // A synchronous watcher records every toast, even one that is replaced before a poll could see
    // it.
    const toasts: string[] = []
    watch(
      () => shown.toast,
      (text) => text && toasts.push(text),
      { flush: 'sync' },
    )
    await send()
    await isClosed()
    // One copy for each of the two replies, and a single success toast for the second.
    expect([copies(), toasts]).toEqual([2, ['已发送']])
  },
)

test('going back needs a confirmation only if the draft has changed', async () => {
  const it = await phone()
  it.open('views/Newxunhu')
  const forward = card('陈列照片').getByRole('button', { name: '转发' })
  await forward.click()
  await expect.element(control('content')).toBeVisible()
  // Awaited without an answer: an unchanged draft must close without a dialog.
  await goBack()
  await forward.click()
  await screen.getByText('添加照片').click()
  await screen.getByRole('dialog').getByText('从相册选择').click()
  await answer('上传成功')
  // The added photo alone counts as a change, although the text is untouched.
  void goBack()
  await answer('消息还没有发出', '否')
  await expect.element(button('删除proof.png')).toBeVisible()
})

test('a message can be written while its photo uploads, and is not sent without it', async () => {
  const it = await phone()
  it.open('views/Newxunhu')
  await card('月底').getByRole('button', { name: '回复' }).click()
  // Keeps the upload pending, so that the text can be written and sent in the meantime.
  const upload = Promise.withResolvers<Response>()
  it.setResponse('file/uploadmessage', () => upload.promise)
  await screen.getByText('添加照片').click()
  await screen.getByRole('dialog').getByText('拍照').click()
  await expect.element(screen.getByText('正在上传')).toBeVisible()
  await control('content').click()
  await control('content').fill('见照片')
  // The photo is still on its way, so this tap must not save the message. The upload then fails
  // with status 502.
  await send()
  upload.resolve(new Response('', { status: 502 }))
  await answer('上传失败')
  await expect.element(screen.getByText('照片还没有上传')).toBeVisible()
  // A success response without a file id is a failure.
  it.setResponse('file/uploadmessage', 'nonsense')
  // Sending again retries the upload of the same photo, without the user choosing it anew.
  await send()
  await answer('上传失败')
  expect(it.bodies('message/save')).toEqual([])

  it.setResponse('file/uploadmessage', 'answer')
  await send()
  // Once the upload succeeds, the message goes out with its photo, and exactly one request has
  // been made.
  await expect.poll(() => it.bodies('message/save')).toMatchObject([{ MediaIs: [{ FileName: 'proof.png' }] }])
})

test('read and favourite flags are stored per receiver', async () => {
  const it = await phone()
  it.open('views/Newxunhu')
  const { msgid } = find(it, 'oa_chat_msg', 'content', '陈列照片')
  const copies = () => it.backend.tables.rows('oa_chat_receivers').filter((row) => row.msgid === msgid)
  // The message has two receivers, and the first row is the user's own copy. The actions may touch
  // only that one.
  const [{ recid }, others] = copies() as [{ recid: number }, object]
  const key = { TableName: 'oa_chat_receivers', PKFieldName: 'recid' }
  // `done` counts from 0, so the loop waits for 1, 2 and then 3 record requests. Each action has
  // thus reached the server before the next tap.
  for (const [done, link] of ['收藏', '已阅', '删除'].entries()) {
    await card('陈列照片').getByRole('button', { name: link }).click()
    await expect
      .poll(() => it.sent.filter(({ service }) => service.startsWith('record/')))
      .toHaveLength(done + 1)
  }
  await expect.element(card('陈列照片')).not.toBeInTheDocument()
  // The update is a JSON string with one flag set to true and one UTC time, whose column name ends
  // in `time`.
  const time = expect.stringMatching(/^\{"\w+":true,"\w+time":"[\d-]+T[\d:.]+Z"\}$/)
  expect(it.bodies('record/update')).toEqual([
    { ...key, BuzJSON: time, BuzPKID: recid },
    { ...key, BuzJSON: time, BuzPKID: recid },
  ])
  expect(it.bodies('record/delete')).toEqual([{ ...key, BuzPKID: recid }])
  // Deleting removes only the user's copy; the other receiver keeps the message.
  expect(copies()).toEqual([others])
})

test('a message can be recalled for two minutes', async () => {
  const sent = '2026-08-03 10:00:00'
  // The limit is inclusive: at 120,000 ms a message can still be recalled, at 120,001 ms no
  // longer.
  expect([120_000, 120_001].map((age) => isPastRecall(sent, Date.parse(sent) + age))).toEqual([false, true])

  const it = await phone()
  it.open('views/Newxunhu')
  await tab('已发').click()
  await card('连锁药店').getByRole('button', { name: '撤回' }).click()
  await answer('只允许撤回2分钟内的消息！')
  expect(it.bodies('record/update')).toEqual([])
  // Makes the stored message a new one, so that it falls within the two minutes. The page learns
  // of it only when the list is fetched again.
  find(it, 'oa_chat_msg', 'content', '连锁药店').createtime = new Date().toISOString()
  await tab('已发').click()
  // Waits for the second fetch, because a tap on the old row would still be refused.
  await expect.poll(() => it.bodies('message/sent').length).toBe(2)
  await card('连锁药店').getByRole('button', { name: '撤回' }).click()
  await expect.element(card('连锁药店')).not.toBeInTheDocument()
})

test('an opened message is closed before the frame is left', async () => {
  const it = await phone()
  it.open('views/main')
  await screen.getByCSS('[data-tab=Newxunhu]').click()
  await card('月底').getByText('月底').click()
  await expect.element(screen.getByText('接收人：陈晓雯,王建国,周敏,吴俊杰')).toBeVisible()
  // The first step back closes only the message; the second one reaches the frame, which asks
  // before leaving.
  await goBack()
  await expect.element(card('陈列照片')).toBeVisible()
  void goBack()
  await answer('确认退出？', '否')
})

test('a tab restarts at its newest messages, however far it was scrolled', async () => {
  const it = await phone()
  it.open('views/Newxunhu')
  await tab('已收').click()
  await expect.element(card('产品手册')).toBeVisible()
  // Scrolling the link into view is enough to load the second page.
  screen.getByText('加载更多').element().scrollIntoView()
  await expect.element(card('对账单')).toBeInTheDocument()
  await tab('已收').click()
  await expect.element(card('对账单')).not.toBeInTheDocument()
  await expect.element(card('产品手册')).toBeVisible()
  // Pages 1 and 2 come from opening and scrolling. The final 1 shows that tapping the tab again
  // starts over instead of asking for page 3.
  expect(it.bodies('message/received')).toEqual([1, 2, 1].map((pageIndex) => ({ pageIndex, pageSize: 10 })))
})

test('the legacy composer sends with and without attachments', async () => {
  const it = await phone()
  it.open('views/main')
  await button('发消息').click()
  await send()
  await answer('请选择接收人！')
  await control('jieshouren').click()
  await screen.getByText('财务部').click()
  await screen.getByRole('checkbox', { name: '秦浩' }).click()
  await control('done').click()
  await control('content').fill('已经核对')
  await screen.getByText('添加照片').click()
  await screen.getByRole('dialog').getByText('从相册选择').click()
  await answer('上传成功')
  // `success: 0` counts as a refusal, and the user sees the text in `mes`. The composer stays open
  // with its attachment.
  it.setResponse(netCall('saveattachxunhu'), () => Response.json({ success: 0, mes: '附件过大' }))
  await send()
  await answer('附件过大')
  // Without the photo the next attempt goes to the other service, savexunhu.
  await button('删除proof.png').click()
  await answer('确定删除', '是')
  await send()
  await expect.element(screen.getByText('已发送')).toBeVisible()

  const RecipientList = [find(it, 'pub_employee', 'employee_name', '秦浩').employee_id]
  const message = { RecipientList, SendContent: '已经核对' }
  // The server chooses the stored file name, so any string will do.
  const Attachs = [{ UploadedFileName: expect.any(String) }]
  expect(it.bodies(netCall('saveattachxunhu'))).toEqual([{ ...message, Attachs }])
  expect(it.bodies(netCall('savexunhu'))).toEqual([message])
})

test.each(['views/select/sendmessage', 'views/qelselect/sendmessage'])(
  'of two attachments with the same name, %s removes the one that was tapped',
  async (path) => {
    const it = await phone()
    // Equal names mean that an attachment cannot be identified by its name. The list must shrink
    // from two to one to none, one for each confirmation.
    it.open(path, { param: { filelist: [{ fileName: 'proof.png' }, { fileName: 'proof.png' }] } })
    await button('删除proof.png').first().click()
    await answer('确定删除', '是')
    await expect.poll(() => button('删除proof.png').elements()).toHaveLength(1)
    await button('删除proof.png').click()
    await answer('确定删除', '是')
    await expect.poll(() => button('删除proof.png').elements()).toEqual([])
  },
)

test('the legacy lists continue after their last message', async () => {
  const it = await phone()
  it.open('views_wf2/zuzar')
  // This is the last row of the first page, so its id and time are what the next request must
  // continue from.
  const { msgid: callID, createtime: sendTime } = find(it, 'netcall_msg', 'content', '借资')
  await screen.getByText('加载更多').click()
  await expect.element(screen.getByText('没有更多了')).toBeVisible()
  expect(it.bodies(netCall('GetWDLastList'))).toEqual([{ callID, sendTime }])
  await card('借资').getByRole('button', { name: '删除' }).click()
  await expect.element(card('借资')).not.toBeInTheDocument()
  await expect.element(card('机房')).toBeVisible()
  // ListType 1 is the unread list that the row was shown in, and Type 2 is the delete action.
  expect(it.bodies(netCall('NetCallOperation'))).toEqual([{ CallIDs: [callID], ListType: 1, Type: 2 }])
})
