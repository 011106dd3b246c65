/*
 * Drives a request on a simulated phone up to its workflow step, then checks that a lost or
 * refused step leaves the form open. `choosing` prepares the request, and each test makes the step
 * service fail before the press that matters.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const step = 'WebAPI/api/WorkFlow/WorkFlowDeal'

/**
 * A function, because a response body can be read only once and each call needs its own.
 */
const refused = () => Response.json({ success: false, mes: '您不能办理' })

/** A saved request whose next step is chosen but not yet sent. */
async function choosing() {
  const it = await phone()
  await user.openNew(it, 'views/wcsq/Apply')
  await user.saveNew({ out_area: '杭州', out_date: '2026-12-30 09:00', out_memo: '拜访客户' })
  await user.press('nextbtn')
  await user.settled()
  user.rowWith('', user.tickable)!.click()
  shown.toast = ''
  return it
}

test('a first step that was lost is not taken for done, and can be repeated', async () => {
  const it = await choosing()
  it.setResponse(step, 'lose')
  await user.press('done')
  await expect.poll(() => shown.toast).toBe('网络不给力，请稍后重试')
  // One page left means that the next-step page has closed but the form has not.
  expect(stack).toHaveLength(1)
  it.setResponse(step, 'answer')
  await user.sendOn()
})

test('a first step that was refused is not taken for done', async () => {
  const it = await choosing()
  it.setResponse(step, refused)
  await user.press('done')
  await user.reply('您不能办理')
  expect(stack).toHaveLength(1)
})

test("a legacy step that is refused is not mistaken for the user's other one on another device", async () => {
  const it = await choosing()
  await user.press('done')
  await user.reply('办理成功！')
  await user.openAsHandler(it, 'views/wcsq/Apply')
  await user.press('nextbtn')
  await user.choose('bzpicker', '人事审批')
  // The flow details now list an opinion as if a step had been taken, yet the refusal must still
  // be reported.
  const wfDealtList = [{ appDuserName: '王建国', appIdeaFlag: '5' }]
  it.setResponse('WebAPI/api/WorkFlow/GetWFDetailInfoNew', () => Response.json({ wfDealtList }))
  it.setResponse(step, refused)
  await user.finishStep({ person: '', says: '您不能办理' })
  expect(stack).toHaveLength(1)
})
