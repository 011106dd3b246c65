import { expect, test } from 'vitest'
import { openAsHandler, openNew, photo, press, reply, saveNew, seen, sendOn } from '../../../tests/forms'
import { phone } from '../../../tests/harness'

test('a filing goes on with a voucher, and is in force once the server has taken the approval', async () => {
  const it = await phone()
  const path = 'views/qelkhbfyqss/Apply'
  const flag = () => it.backend.tables.rows('oa_xs_khbfss').at(-1)!.end_flag
  await openNew(it, path)
  await saveNew({ reason: '片区封控', flow_archname: '人事档案室' })
  await press('nextbtn')
  await reply('请上传凭证后转下一步！')
  await photo()
  await sendOn()
  expect(flag()).toBe(0)

  await openAsHandler(it, path)
  it.treat('flow/process', 'refuse')
  await press('nextbtn')
  seen('label:has([type=radio], [type=checkbox]):not(:has(:checked))')[0]?.click()
  await press('done')
  await reply('服务器拒绝')
  expect(flag()).toBe(0)

  it.treat('flow/process', 'answer')
  await sendOn()
  expect(flag()).toBe(1)
})
