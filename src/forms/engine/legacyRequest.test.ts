/*
 * Runs legacy request forms on a simulated phone and compares what the screen shows with the
 * bodies that reach the server. Stored requests open straight from prepared answers, while others
 * are created, saved, sent on and reopened as their handler. An answer has to be set before the
 * page or button that asks for it, because forms load their record and flow on opening.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import * as user from '../../../tests/forms'
import { answer, button, control, phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const suggestion = {
  wd_memo: '配送太慢',
  suggest_memo: '增加班次',
  in_sp_caption: '改进配送',
  in_arch_name: '浙江档案室',
}

const tab = (name: string) => screen.getByRole('tab', { name }).click()

/** Opens a stored request with one photo, as the to-do list does before the request was sent on. */
function openStored(it: Phone, page: string, load: string, record: object) {
  const answers = {
    [load]: record,
    'Common/GetFileInfoList': [{ file_ID: 5, file_Realname: '发票.jpg', file_ClientType: 2 }],
  }
  for (const [service, executedModel] of Object.entries(answers)) {
    it.setResponse(`WebAPI/api/${service}`, () => Response.json({ isSucceed: true, executedModel }))
  }
  // The key 7 makes the record count as saved, so it is loaded. With `appid` 0 there is no flow
  // yet, so the start information is fetched instead of the flow details.
  it.open(`views/${page}`, { appO_Id: 7, appid: 0, viewflag: true })
}

test('a row or file stays listed if the server refuses to delete it', async () => {
  const it = await phone()
  for (const service of ['finance/DelZFDetails', 'SendGoods/DelFileInfo']) {
    it.setResponse(`WebAPI/api/${service}`, () =>
      Response.json({ isSucceed: false, errorMsgTxt: '不能删除' }),
    )
  }
  const payment = { oa_fee_wipe_pay_id: 1, oa_fee_wipe_id: 7 }
  openStored(it, 'finance/fybxApply', 'finance/getfybxinfo', { zfmxlist: [{ ...payment, pay_flag: '转账' }] })
  await tab('支付明细')
  // A row is deleted without a question, whereas the file below asks first.
  await button('删除').click()
  await answer('不能删除')
  await expect.element(screen.getByText('转账')).toBeVisible()
  // Only the two keys are sent, without `pay_flag`.
  expect(it.bodies('WebAPI/api/finance/DelZFDetails')).toEqual([payment])
  await tab('附件')
  await button('删除发票.jpg').click()
  await answer('确定删除“发票.jpg”吗？', '是')
  await answer('不能删除')
  await expect.element(button('发票.jpg')).toBeVisible()
})

test('a reimbursement is saved once', async () => {
  const it = await phone()
  // The empty record lists no expense rows, so the next step below stops and asks for them.
  openStored(it, 'finance/fybxApply', 'finance/getfybxinfo', {})
  await control('saveinfobtn').click()
  await answer('报销已经保存，不能重新修改')
  await control('nextbtn').click()
  await answer('请填写报销明细！')
})

test('an approver can edit the texts of a request, but not its times and photos', async () => {
  const it = await phone()
  const outing = {
    out_area: '杭州',
    out_date: '2026-12-30T09:00',
    out_memo: '拜访',
    back_gps_address: '江南大道',
  }
  // The null key in the answer must not replace the 7 from opening. The record would otherwise
  // count as new and not be updated.
  openStored(it, 'wcsq/Examine', 'wcsq/getdetail', { ...outing, oa_hr_out_id: null })
  await control('out_memo').fill('拜访客户')
  await expect.element(control('out_date')).toHaveAttribute('readonly')
  await expect.element(control('refreshaddr')).not.toBeInTheDocument()
  it.setResponse('WebAPI/api/wcsq/updateMainInfo', () => Response.json({ isSucceed: true }))
  await control('saveinfobtn').click()
  await expect.element(screen.getByText('保存成功')).toBeVisible()
  // The changed text is sent together with the untouched values and the key.
  const saved = { ...outing, oa_hr_out_id: 7, out_memo: '拜访客户' }
  expect(it.bodies('WebAPI/api/wcsq/updateMainInfo')).toEqual([expect.objectContaining(saved)])
  await tab('附件信息')
  await expect.element(button('发票.jpg')).toBeVisible()
  await expect.element(button('删除发票.jpg')).not.toBeInTheDocument()
  await expect.element(control('imageuploader')).not.toBeInTheDocument()
})

// The start information can fail in three ways: no response, a refusal without words, and one with
// its own message, which is then shown instead of the general one.
test.each([
  ['lost', 'lose', '获取流程信息失败！'],
  ['refused without a reason', 'refuse', '获取流程信息失败！'],
  ['refused', () => Response.json({ mes: '流程已停用' }), '流程已停用'],
] as const)(
  'a new request can be saved if its flow information was %s, which a step asks for again',
  async (_, mode, message) => {
    const it = await phone()
    const service = 'WebAPI/api/WorkFlow/getWokFlowStartInfo'
    // The message may come as a toast or a dialog, so both are searched. Both are cleared
    // afterwards, or the second call would pass on the first message.
    const isTold = async () => {
      await expect.poll(() => shown.toast + user.screenText()).toContain(message)
      shown.toast = ''
      if (shown.dialogs.length) await user.reply(message)
    }
    it.setResponse(service, mode)
    await user.openNew(it, 'views/sales/StaffIncentivesApply')
    await isTold()
    await user.saveNew({ in_sp_caption: '一月激励', in_arch_name: '浙江档案室' }, 'savebaseinfobtn')
    await user.press('nextbtn')
    await isTold()
    // The step asked for the start information again, failed, and so opened no page.
    expect(stack).toHaveLength(1)
    it.setResponse(service, 'answer')
    await user.sendOn()
    // A version that is not empty shows that the repeated request filled in the flow before the
    // step was sent.
    expect(it.bodies('WebAPI/api/WorkFlow/WorkFlowDeal')).toMatchObject([
      { button: { version: expect.stringMatching(/./) } },
    ])
  },
)

test('a flow type without a version or title can be started', async () => {
  const it = await phone()
  // Every field is null, even the message, and this must still count as an answer: no dialog
  // appears and the next step opens its page.
  it.setResponse('WebAPI/api/WorkFlow/getWokFlowStartInfo', () =>
    Response.json({ flowVersion: null, appTitle: null, condition: null, mes: null }),
  )
  await user.openNew(it, 'views/suggest/Apply')
  expect(shown.dialogs).toEqual([])
  await user.saveNew(suggestion)
  await user.press('nextbtn')
  expect(stack.at(-1)?.path).toBe('views/workflow/nextstep')
})

test('a request that is returned with a new title takes it along', async () => {
  const it = await phone()
  await user.openNew(it, 'views/suggest/Apply')
  await user.saveNew(suggestion)
  await user.sendOn()
  await user.openAsHandler(it, 'views/suggest/Apply')
  await user.fill({ in_sp_caption: '请重写' })
  await user.takeStep('backbtn', { step: '申请人' })
  const appTitle = '请重写'
  // The array must match in length too, so the title was saved exactly once before the return.
  expect(it.bodies('WebAPI/api/suggest/updateMainInfo')).toMatchObject([{ in_sp_caption: appTitle }])
  // The first body is the applicant's own step, so the return is the last one.
  expect(it.bodies('WebAPI/api/WorkFlow/WorkFlowDeal').at(-1)).toMatchObject({ button: { appTitle } })
})

// The empty title is stopped by the form's own check, while the other one reaches the server and
// is refused there. Both end in the same question about unsaved changes.
test.each([
  ['', '请填写请示标题!'],
  ['请重写', '服务器拒绝'],
])('a request that is returned without its new title "%s" keeps the old one', async (title, refusal) => {
  const it = await phone()
  await user.openNew(it, 'views/suggest/Apply')
  await user.saveNew(suggestion)
  await user.sendOn()
  await user.openAsHandler(it, 'views/suggest/Apply')
  it.setResponse('WebAPI/api/suggest/updateMainInfo', 'refuse')
  await user.fill({ in_sp_caption: title })
  await user.takeStep('backbtn', { step: '申请人', says: refusal })
  await user.reply('修改没有保存', '放弃修改')
  await user.reply('办理成功！')
  // A title with unsaved changes is passed to the flow as empty, and a return then falls back to
  // the title the flow already had.
  expect(it.bodies('WebAPI/api/WorkFlow/WorkFlowDeal').at(-1)).toMatchObject({
    button: { buttonId: 5, appTitle: suggestion.in_sp_caption },
  })
})
