/*
 * Plays through the refusals and the deletion of a loan request on a simulated phone.
 */
import { expect, test } from 'vitest'
import { press } from '../../../tests/userActions'
import { answer, control, phone } from '../../../tests/harness'

// The header is saved first, since missing lines are reported at the next step. The final check
// looks at the backend's last instance, not just the message.
test('a loan without lines is not submitted, and is deleted without confirmation', async () => {
  const it = await phone()
  it.open('views/qeljksq/Apply', { flow_versionid: 206 })
  await control('saveinfobtn').click()
  await answer('申请原因不能为空，请填写！')
  await control('yj_memo').fill('预借场地费')
  await control('saveinfobtn').click()
  await answer('保存数据成功')
  await control('nextbtn').click()
  await answer('请填写请购明细！')
  await press('Delbtn')
  await answer('删除成功！')
  expect(it.backend.flows.views.instances.at(-1)!.version.id).not.toBe(206)
})
