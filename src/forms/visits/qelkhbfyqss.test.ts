/*
 * Tests how a filing's end_flag follows its approval, on a simulated phone and server. Each test
 * files as the applicant, adds a photo, sends the filing on and reopens it as the handler. One
 * follows the flag through a refusal and an acceptance; the other holds back the update of the
 * flag.
 */
import { expect, test } from 'vitest'
import {
  openAsHandler,
  openNew,
  photo,
  press,
  settled,
  reply,
  saveNew,
  visibleElements,
  sendOn,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { shown } from '../../platform/dialogs'

const path = 'views/qelkhbfyqss/Apply'

test('a filing needs a voucher, and takes effect once the server has accepted the approval', async () => {
  const it = await phone()
  // Reads the row anew on each call, so every expectation sees the current value.
  const flag = () => it.backend.tables.rows('oa_xs_khbfss').at(-1)!.end_flag
  await openNew(it, path)
  await saveNew({ reason: '片区封控', flow_archname: '人事档案室' })
  await press('nextbtn')
  await reply('请上传凭证后转下一步！')
  await photo()
  await sendOn()
  expect(flag()).toBe(0)

  await openAsHandler(it, path)
  it.setResponse('flow/process', 'refuse')
  await press('nextbtn')
  // Ticks the first option not yet ticked, if there is one.
  visibleElements('label:has([type=radio], [type=checkbox]):not(:has(:checked))')[0]?.click()
  await press('done')
  await reply('服务器拒绝')
  expect(flag()).toBe(0)

  it.setResponse('flow/process', 'answer')
  await sendOn()
  expect(flag()).toBe(1)
})

test('the approver sees only success, even if the server is slow to mark the filing and then fails', async () => {
  const it = await phone()
  await openNew(it, path)
  await saveNew({ reason: '片区封控', flow_archname: '人事档案室' })
  await photo()
  await sendOn()
  await openAsHandler(it, path)
  await press('nextbtn')
  // Stays pending until the test resolves it, which proves that the success message doesn't wait
  // for the update.
  const slow = Promise.withResolvers<Response>()
  it.setResponse('record/update', () => slow.promise)
  visibleElements('label:has([type=radio], [type=checkbox]):not(:has(:checked))')[0]?.click()
  await settled()
  visibleElements('#done')[0]!.click()
  await expect.poll(() => shown.dialogs).toMatchObject([{ message: '办理成功！' }])
  await expect.poll(() => it.bodies('record/update').at(-1)).toMatchObject({ BuzJSON: '{"end_flag":1}' })
  shown.toast = ''
  slow.resolve(new Response(null, { status: 502 }))
  await settled()
  expect(shown.toast).toBe('')
})
