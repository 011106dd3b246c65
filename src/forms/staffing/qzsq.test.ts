/*
 * Checks that the job application page keeps its study rows in memory and sends no request while
 * they are edited.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'

test('study rows are added, changed and deleted without a server', async () => {
  const it = await phone()
  await user.openNew(it, 'views/hr/qzsq')
  await user.fill({ sex: '女' })
  for (const school of ['杭州二中', '浙江大学']) {
    await user.press('addxuexi')
    await user.fill({ school, xxsj: '2015-09-01 08:00' })
    await user.submitRow()
  }
  // This acts on the second row: the new date is expected after 浙江大学. The date control is called
  // xxsj1 here because the row already has a key.
  await user.press('编辑')
  await user.fill({ xxsj1: '2018-09-01 08:00' })
  await user.submitRow()
  expect(user.screenText()).toMatch(/杭州二中.*2015-09-01.*浙江大学.*2018-09-01/)
  await user.press('删除')
  expect(user.screenText()).toContain('杭州二中')
  expect(user.screenText()).not.toContain('浙江大学')
  expect(user.valueShown('sex')).toBe('女')
  expect(it.sent).toEqual([])
})
