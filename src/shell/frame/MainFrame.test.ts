/*
 * Drives the main frame through its tabs and follows the to-do badge and the lists as the
 * backend's answers change. Each test opens the frame on a new phone, then switches a service
 * between answering, refusing and answering late. Pages are closed or refreshed through the page
 * stack, as another page of the app would do it.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, phone } from '../../../tests/harness'
import { settled } from '../../../tests/waiting'
import { goBack } from '../../pages/back'
import { findPage, fire, stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const tab = (name: string) => screen.getByRole('tab', { name })
const toDo = screen.getByCSS('[data-tab=toberead]')
const waiting = screen.getByRole('button', { name: '陈晓雯的外出申请' })

test('the to-do tab shows a pending request and drops it once it is handled', async () => {
  const it = await phone({ account: 'A002' })
  it.open('views/main')
  await expect.element(toDo).toHaveTextContent(/^1\s*待办$/)
  await toDo.click()
  await expect.element(waiting).toBeVisible()

  it.setResponse('function/list', 'refuse')
  // Choosing the tab requests the list again. A refusal must leave the row already loaded in place
  // and offer a retry beside it.
  await tab('待办工作').click()
  await answer('服务器拒绝')
  await expect.element(waiting).toBeVisible()
  await expect.element(screen.getByText('没有刷新成功，点按重试')).toBeVisible()

  it.setResponse('function/list', 'answer')
  const form = it.open('views/allApp')
  await expect.element(screen.getByText('全部应用')).toBeVisible()
  // Emptying the backend's list stands for the request being handled in the form. The event then
  // goes to the child page while the form still covers the frame, and both list and badge must be
  // empty after it closes.
  it.backend.flows.views.instances.splice(0)
  fire(findPage('toberead'), 'freshlist')
  form.close()
  await expect.element(screen.getByText('这里没有待办单据')).toBeVisible()
  await expect.element(toDo).toHaveTextContent(/^待办$/)
})

test('a late response stays in its own list', async () => {
  const it = await phone({ account: 'A002' })
  it.open('jqviews/qel_myflowportal')
  await expect.element(waiting).toBeVisible()
  const late = Promise.withResolvers<Response>()
  it.setResponse('function/list', () => late.promise)
  await tab('待办工作').click()
  // Only the request already under way stays pending; the draft list below gets a normal answer.
  it.setResponse('function/list', 'answer')
  await tab('我的拟稿').click()
  await expect.element(screen.getByText('没有未提交的草稿')).toBeVisible()
  const Data = [{ flow_title: '迟到的待办', flow_versionid: 101 }]
  const result = { IsSucceed: true, ExecutedModel: { Total: 1, Data } }
  // The to-do answer arrives once the drafts are displayed, so a list that took whichever answer
  // came last would show its row.
  late.resolve(Response.json({ isSucceed: true, executedModel: [{ out_result: result }] }))
  await expect.element(screen.getByText('迟到的待办')).not.toBeInTheDocument()
  await expect.element(screen.getByText('没有未提交的草稿')).toBeVisible()
})

test('leaving the frame needs a confirmation and signs out', async () => {
  const it = await phone()
  it.open('jqviews/xlogin')
  it.open('views/main')
  await expect.element(toDo).toBeVisible()
  void goBack()
  await answer('确认退出？', '否')
  expect(stack).toHaveLength(2)
  void goBack()
  await answer('确认退出？', '是')
  await expect.element(screen.getByRole('button', { name: '登录' })).toBeVisible()
  expect(localStorage.getItem('$jqtoken')).toBe('')
})

test('a refused count is shown once, not at each return to the frame', async () => {
  const it = await phone()
  const counts = 'appwfapi/api/gWorkflowCommon/GetWFCount'
  it.setResponse(counts, () => Response.json({ isSucceed: false, errorMsgTxt: '统计失败' }))
  it.open('views/main')
  await expect.element(screen.getByText('统计失败')).toBeVisible()
  // Clears the recorded toast, so that a second one for the same refusal would be noticed.
  shown.toast = ''
  const page = it.open('views/mytmpsave')
  await settled()
  page.close()
  // One request comes from opening the frame and one from returning to it. The second is refused
  // as well, but silently.
  await expect.poll(() => it.bodies(counts)).toHaveLength(2)
  await settled()
  expect(shown.toast).toBe('')
})
