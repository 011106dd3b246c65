/*
 * Tests the monthly sales sheet `qelkhxs` on a stored sheet: starting another one by adding or
 * deleting, and the checks on a customer's count. `onSheet` opens the first stored sheet by its
 * key, and both tests start from there.
 */
import { expect, test } from 'vitest'
import {
  expectWrites,
  fill,
  openNew,
  openTab,
  press,
  reply,
  screenText,
  submitRow,
  valueShown,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'

/**
 * `getMonth` counts from 0, so 1 is added: January gives "1月", without a leading zero.
 */
const month = `${new Date().getFullYear()}年${new Date().getMonth() + 1}月`

async function onSheet() {
  const it = await phone()
  const sheet = it.backend.tables.rows('oa_client_sell')[0]!
  await openNew(it, 'views/qelkhxs/Apply', { appO_Id: Number(sheet.oa_client_sell_id), viewflag: true })
  return it
}

// Of two stored sheets, adding keeps both, as nothing is written yet, and deleting leaves one.
test.each([
  ['addKHbtn', 2],
  ['delKHbtn', 1],
])('after %s a new sheet keeps the month, and must be saved before the next', async (button, left) => {
  const it = await onSheet()
  await press(button)
  if (button === 'delKHbtn')
    await reply('请确定是否要删除当前动销单据，如果再次确认，数据将清除并不可恢复，请确认？', '确认')
  expect(it.backend.tables.rows('oa_client_sell')).toHaveLength(left)
  expect([valueShown('cp_jc'), valueShown('period_name')]).toEqual(['', month])
  await press('addKHbtn')
  await reply('当前基本信息没有保存，请保存后才能再次新增单据！')
  await fill({ cp_jc: '所有' })
  await press('saveinfobtn')
  // `slice(left)` skips the sheets stored earlier, leaving the new one. Its product 所有 is saved as
  // `cp_id` 0.
  expect(it.backend.tables.rows('oa_client_sell').slice(left)).toMatchObject([
    { cp_id: 0, period_name: month },
  ])
  await openTab('客户销量')
  expect(screenText()).toContain('A级')
})

test('a count is a whole number, and belongs to a customer', async () => {
  const it = await onSheet()
  await openTab('客户销量')
  await press('addchanp')
  // The empty list means that neither refused attempt may write anything. The missing customer is
  // reported before the fraction.
  await expectWrites(it, [], async () => {
    await fill({ sell_num: '2.5' })
    await submitRow()
    await reply('请选择客户！')
    await fill({ client_name: '何美玲' })
    await submitRow()
    await reply('销量请填写整数!')
  })
})
