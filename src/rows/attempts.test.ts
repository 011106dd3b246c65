/*
 * Adds the same row twice, the second time with a list that failed to load and a save that got
 * lost, and checks that a retry still stores the second one.
 */
import { expect, test } from 'vitest'
import * as user from '../../tests/forms'
import { phone } from '../../tests/harness'

test('a row whose save was lost is not taken for an older one of a list that had not loaded', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelfeepay/Apply')
  await user.saveNew({})
  const row = { fee_dep: '市场部', fee_je: '12' }
  await user.addRow('费用明细', row)
  it.setResponse('record/list', 'lose')
  await user.openAsHandler(it, 'views/qelfeepay/Apply', 'qelfeepay/Apply')
  await user.openTab('费用明细')
  await user.press('新增')
  await user.fill(row)
  // The list can load only from here on, so `add` has to fetch it before sending to know which
  // keys were already there.
  it.setResponse('record/list', 'answer')
  it.setResponse('record/add', 'lose')
  await user.submitRow()
  expect(user.visibleElements('[data-rows]')).toHaveLength(1)
  it.setResponse('record/add', 'answer')
  await user.submitRow()
  // Taking the older, equal row for the result of the lost save would leave just one row.
  expect(it.backend.tables.rows('oa_fee_sum_pay_dtl')).toHaveLength(2)
})
