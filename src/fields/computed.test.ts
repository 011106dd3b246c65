/*
 * Follows computed values through whole forms first, then through recalculate alone. The form
 * tests save a record, alter its stored row directly, as if someone else had, and carry on in the
 * form. They hold on to one row object and read later saves from it, so each step builds on the
 * one before. The table at the end expects recalculate to change the record in place.
 */
import { expect, test } from 'vitest'
import * as user from '../../tests/forms'
import { openAsHandler, openNew } from '../../tests/forms'
import { phone } from '../../tests/harness'
import type { Row } from '../core/api/answers'
import { multiply, sumOf } from '../core/utils/money'
import { recalculate, type Formula } from './computed'
import { hidden } from './field'

/** A computed value follows the user's changes, and nothing else changes it. */

test('a stored figure that is not a number stays in a total until the user changes another', async () => {
  const it = await phone()
  await openNew(it, 'views/qelkhbfyqss/Apply')
  await user.saveNew({ flow_title: '疫情备案', flow_archname: '浙江档案室', reason: '疫情' })
  const quarters = { jh1: '300', jh2: '100', jh3: '100', jh4: '100' }
  await user.addRow('进货计划', { cppicker: '感冒灵颗粒', ...quarters })
  const row = it.backend.tables.rows('oa_xs_khbfss_jh').at(-1)!
  expect(row.year_jh).toBe(600)
  // Written straight to the backend, past the form's demand for a number. The total of 600 stems
  // from 300 + 3 × 100.
  row.jh1 = '约300盒'

  await openAsHandler(it, 'views/qelkhbfyqss/Apply', 'qelkhbfyqss/Apply')
  // Only dw changes here, so the total must survive although 约300盒 could not be added up.
  await user.editRow('进货计划', '感冒灵颗粒', { dw: '瓶' })
  expect(row).toMatchObject({ dw: '瓶', jh1: '约300盒', year_jh: 600 })
  await user.press('编辑')
  await user.fill({ jh2: '200' })
  await user.submitRow()
  // A changed jh2 calls for a new total, which jh1 blocks until it is corrected: 300 + 200 + 100 +
  // 100 = 700.
  await user.reply('1季度进货请填写数字!')
  await user.fill({ jh1: '300' })
  await user.submitRow()
  expect(row).toMatchObject({ jh1: '300', jh2: '200', year_jh: 700 })
})

test('the days of a trip follow its dates, but not those of another editor, who has counted them', async () => {
  const it = await phone()
  await openNew(it, 'views/qelccsq/Apply')
  await user.saveNew({ trip_area: '宁波', trip_date: '2027-01-04', trip_end_date: '2027-01-06' })
  const row = it.backend.tables.rows('oa_hr_trip').at(-1)!
  // Both ends count as days, so 4 to 13 January would give 10. The stored 6 differs, so that a
  // recalculation during the merge would show.
  Object.assign(row, { trip_end_date: '2027-01-13', trip_day_num: 6 })
  await user.fill({ trip_memo: '订货会' })
  await user.press('saveinfobtn')
  await user.reply('结束日期：已换成对方的内容', '继续保存')
  expect(row).toMatchObject({ trip_end_date: '2027-01-13', trip_day_num: 6, trip_memo: '订货会' })

  // Now the user moves a date, so the days are counted from the merged end: 5 to 13 January is 9.
  await user.saveNew({ trip_date: '2027-01-05' })
  expect(row.trip_day_num).toBe(9)
  await user.saveNew({ trip_end_date: '' })
  expect(row.trip_day_num).toBe('')
})

test('two editors can neither reverse a period nor miscount it, and a refused date leaves the count', async () => {
  const it = await phone()
  await openNew(it, 'views/qelccsq/Apply')
  await user.saveNew({ trip_date: '2027-01-04', trip_end_date: '2027-01-08' })
  const row = it.backend.tables.rows('oa_hr_trip').at(-1)!
  // Moves the end in the backend while the user changes the start, then saves and accepts the
  // other end.
  const mergeEnd = async (trip_end_date: string, trip_date: string) => {
    Object.assign(row, { trip_end_date })
    await user.fill({ trip_date })
    await user.press('saveinfobtn')
    await user.reply('结束日期：已换成对方的内容', '继续保存')
  }
  // A start on the 7th and an end on the 5th are reversed only once merged. Saving again must be
  // refused too, and the stored start stays the 4th.
  await mergeEnd('2027-01-05', '2027-01-07')
  await user.reply('结束日期不能小于开始日期！')
  await user.press('saveinfobtn')
  await user.reply('结束日期不能小于开始日期！')
  expect(row).toMatchObject({ trip_date: '2027-01-04', trip_end_date: '2027-01-05' })
  await mergeEnd('2027-01-09', '2027-01-05')
  expect(row).toMatchObject({ trip_date: '2027-01-05', trip_end_date: '2027-01-09', trip_day_num: 5 })

  // Both move the end. The trip keeps its length, so that only the other editor's count has changed.
  Object.assign(row, { trip_end_date: '2027-01-12', trip_day_num: 8 })
  await user.fill({ trip_end_date: '2027-01-10', trip_date: '2027-01-06' })
  await user.press('saveinfobtn')
  await user.reply('对方改为“2027-01-12”，保存将覆盖', '继续保存')
  // The user's count is 5 before and after the edit. If it were left out as unchanged, the other
  // editor's 8 would stand beside 6 to 10 January.
  expect(row).toMatchObject({ trip_date: '2027-01-06', trip_end_date: '2027-01-10', trip_day_num: 5 })

  // The 2nd lies before the start on the 6th, so it is refused and the end is saved empty. The
  // count stays 5, whereas an end cleared by the user empties it.
  await user.fill({ trip_end_date: '2027-01-02' })
  await user.reply('结束日期不能小于开始日期！')
  await user.save()
  expect(row).toMatchObject({ trip_end_date: '', trip_day_num: 5 })
  await user.saveNew({ trip_end_date: '2027-01-08' })
  expect(row).toMatchObject({ trip_end_date: '2027-01-08', trip_day_num: 3 })
})

const computedFrom = (from: string[], value: Formula['value']) =>
  hidden<unknown>('', { computed: { from, value } })
const fields = {
  total: computedFrom(['count', 'price'], multiply),
  charge: computedFrom(['total', 'tax'], sumOf),
  day: computedFrom(['date'], String),
}
/** The total was corrected by hand, and so was the name of the day. */
const line = {
  count: 2,
  price: '3.00',
  total: 7,
  tax: 1,
  charge: 8,
  date: '2026-05-08T00:00:00',
  day: '节日',
}

// The stored total of 7 is not 2 × 3 = 6, so a needless calculation shows. A count of 3 gives 3 ×
// 3 = 9, and then a charge of 9 + 1 = 10. A null total is filled in with 6, yet the charge keeps
// its 8 instead of becoming 7.
test.each<[string, Row, Row, Row]>([
  ['follows an operand, and what hangs on it too', {}, { count: 3 }, { total: 9, charge: 10 }],
  ['is as stored while its operands are', {}, { price: '3', date: '2026-05-08' }, { total: 7, day: '节日' }],
  ['that was never stored is calculated, whatever is changed', { charge: '' }, {}, { total: 7, charge: 8 }],
  ['serves as an operand although it was never stored', { total: null }, { tax: 2 }, { total: 6, charge: 8 }],
  ['changes no other by being calculated for the first time', { total: null }, {}, { total: 6, charge: 8 }],
  [
    'stays as it is stored if an operand is unreadable',
    { count: '约2盒' },
    { price: 4 },
    { total: 7, charge: 8 },
  ],
])('a result %s', (_, differences, edits, expected) => {
  const stored = { ...line, ...differences }
  const record = { ...stored, ...edits }
  recalculate(fields, record, stored, Object.keys(edits))
  expect(record).toMatchObject(expected)
})
