/*
 * Adds a row to the fee payment form, edits it and compares the JSON of both requests with the
 * exact set of columns expected.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone } from '../../../tests/harness'

/**
 * `BuzJSON` is JSON inside JSON. Parsing it makes the comparison independent of the order of the
 * keys.
 */
const json = ({ BuzJSON }: { BuzJSON: string }) => JSON.parse(BuzJSON) as unknown

test('a changed row is sent with its own fields and nothing else', async () => {
  const it = await phone()
  it.open('views/qelfeepay/Apply', { flow_versionid: 204 })
  await control('saveinfobtn').click()
  await answer('保存数据成功')
  await screen.getByRole('tab', { name: '费用明细' }).click()
  await control('addchanp').click()
  await control('save').click()
  await button('编辑').click()
  await control('fee_dep').fill('市场部')
  await button('保存').first().click()
  await expect.element(screen.getByText('市场部')).toBeVisible()

  const { buzpkid } = it.backend.flows.views.instances.at(-1)!
  const row = { oa_fee_sum_pay_id: buzpkid, fee_dep: '', fee_item_name: '', fee_je: 0 }
  const key = it.backend.tables.rows('oa_fee_sum_pay_dtl').at(-1)!.oa_fee_sum_pay_dtl_id
  const [added] = it.bodies('record/add') as { BuzData: { BuzJSON: string }[] }[]
  // The key 0 marks a row that is not stored yet; the update below carries the key the server
  // assigned. `toEqual` would also fail on an extra column.
  expect(json(added!.BuzData[0]!)).toEqual({ oa_fee_sum_pay_dtl_id: 0, ...row })
  const [changed] = it.bodies('record/update') as { BuzJSON: string }[]
  expect(json(changed!)).toEqual({ oa_fee_sum_pay_dtl_id: key, ...row, fee_dep: '市场部' })
})
