/*
 * Checks that a save preserves stored values which the fields themselves would not produce, such
 * as text in a number field. Both tests take the same path: save a new record, overwrite its
 * stored row, load it again, change only bz, save, and compare the whole row.
 */
import { expect, test } from 'vitest'
import { addRow, fill, press, submitRow } from '../../../tests/userActions'
import { newest, saveSheet } from '../../../tests/sheets'
import { phone } from '../../../tests/harness'
import { date, qel_number, qel_yesno_select, qeldic_select, text } from '.'
import { probe, probeGrid } from './testing'

/** What other clients may have stored. */
const unusual = {
  jh: '约300盒',
  jg: '12.00',
  sl: null,
  rq: null,
  sj: '2027-03-31T10:30:00',
  yj: '三月底',
  zp: null,
  zp_mc: null,
  hd: 'true',
  hd_mc: '是',
  js: null,
  js_mc: null,
}
const fields = {
  bz: text('备注'),
  jh: qel_number('计划'),
  jg: qel_number('价格'),
  sl: qel_number('数量'),
  rq: date('日期'),
  sj: date('时间'),
  yj: date('预计'),
  ...qel_yesno_select('zp', '赠品'),
  ...qel_yesno_select('hd', '活动'),
  ...qeldic_select('js', '结算', 'CK|JS'),
}

test('a save of a sheet sends back what nobody touched as it was stored', async () => {
  const it = await phone()
  await probe({ fields }, it)
  await saveSheet()
  // This is the backend's own row, not a copy, so the later save shows up in it.
  const stored = Object.assign(it.backend.tables.rows('oa_plan_ejdkh').at(-1)!, unusual)
  // Passing ins opens the saved instance instead of starting a new one.
  await probe({ fields }, it, { ins: newest(it).instanceid })
  await fill({ bz: '加急' })
  await saveSheet()
  expect(stored).toMatchObject({ ...unusual, bz: '加急' })
})

test('a save of a line sends back what nobody touched as it was stored', async () => {
  const it = await probeGrid(fields)
  await addRow('明细', {})
  const [stored] = it.backend.tables.rows('probe')
  Object.assign(stored!, unusual)
  // The refresh brings the overwritten row into the grid; otherwise the edit would start from the
  // old values.
  await press('刷新')
  await press('修改')
  await fill({ bz: '加急' })
  await submitRow()
  expect(stored).toMatchObject({ ...unusual, bz: '加急' })
})
