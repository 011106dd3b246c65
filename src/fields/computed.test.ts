import { expect, test } from 'vitest'
import * as user from '../../tests/forms'
import { openAsHandler, openNew } from '../../tests/forms'
import { phone } from '../../tests/harness'

/** A computed value follows the user's changes, and nothing else changes it. */

test('a stored figure that is not a number stays in a total until the user changes another', async () => {
  const it = await phone()
  await openNew(it, 'views/qelkhbfyqss/Apply')
  await user.saveNew({ flow_title: '疫情备案', flow_archname: '浙江档案室', reason: '疫情' })
  const quarters = { jh1: '300', jh2: '100', jh3: '100', jh4: '100' }
  await user.addRow('进货计划', { cppicker: '感冒灵颗粒', ...quarters })
  const row = it.backend.tables.rows('oa_xs_khbfss_jh').at(-1)!
  expect(row.year_jh).toBe(600)
  row.jh1 = '约300盒'

  await openAsHandler(it, 'views/qelkhbfyqss/Apply', 'qelkhbfyqss/Apply')
  await user.editRow('进货计划', '感冒灵颗粒', { dw: '瓶' })
  expect(row).toMatchObject({ dw: '瓶', jh1: '约300盒', year_jh: 600 })
  await user.press('编辑')
  await user.fill({ jh2: '200' })
  await user.submitRow()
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
  Object.assign(row, { trip_end_date: '2027-01-13', trip_day_num: 6 })
  await user.fill({ trip_memo: '订货会' })
  await user.press('saveinfobtn')
  await user.reply('结束日期：已换成对方的内容', '继续保存')
  expect(row).toMatchObject({ trip_end_date: '2027-01-13', trip_day_num: 6, trip_memo: '订货会' })

  await user.saveNew({ trip_date: '2027-01-05' })
  expect(row.trip_day_num).toBe(9)
  await user.saveNew({ trip_end_date: '' })
  expect(row.trip_day_num).toBe('')
})

test('a missing result is calculated once the user touches an operand, and not before', async () => {
  const it = await phone()
  await openNew(it, 'views/qelccsq/Apply')
  await user.saveNew({ trip_date: '2027-01-04', trip_end_date: '2027-01-06' })
  const row = it.backend.tables.rows('oa_hr_trip').at(-1)!
  row.trip_day_num = null
  await openAsHandler(it, 'views/qelccsq/Apply', 'qelccsq/Apply')
  await user.saveNew({ trip_memo: '订货会' })
  expect(row.trip_day_num).toBe(null)
  await user.fill({ trip_end_date: '2027-01-07' })
  await user.saveNew({ trip_end_date: '2027-01-06' })
  expect(row.trip_day_num).toBe(3)
})

test('a request that goes back keeps a date that was refused, and takes the start of an open period', async () => {
  const it = await phone()
  const path = 'views/qelccsq/Apply'
  await openNew(it, path)
  await user.saveNew({ trip_date: '2027-01-04', trip_end_date: '2027-01-06' })
  const row = it.backend.tables.rows('oa_hr_trip').at(-1)!
  await user.sendOn()
  await openAsHandler(it, path)
  await user.fill({ trip_end_date: '2027-01-02' })
  await user.reply('结束日期不能小于开始日期！')
  await user.takeStep('backbtn', { person: '' })
  expect(row.trip_end_date).toBe('2027-01-06')

  row.trip_end_date = ''
  await openAsHandler(it, path, 'qelccsq/Apply')
  await user.sendOn()
  await openAsHandler(it, path)
  await user.fill({ trip_date: '2027-01-05' })
  await user.takeStep('backbtn', { person: '' })
  expect(row.trip_date).toBe('2027-01-05')
})
