/*
 * Checks number input through whole pages: odd text stays visible as typed, every save path
 * rejects it before anything is sent, and an ideographic full stop becomes a decimal point where
 * that yields a number.
 */
import { expect, test } from 'vitest'
import { fill, openNew, openTab, press, reply, saveNew, submitRow, valueShown } from '../../tests/forms'
import { phone } from '../../tests/harness'

test('the input keeps what is typed, and a save rejects a non-integer in an integer field', async () => {
  const it = await phone()
  await openNew(it, 'views/qelkhdev/Apply')
  await fill({ unit_name: '仁和药店', unit_lx: '门店', jh_cp: '两件', jh_rq: '2026-12-30 10:00' })
  // "5." would pass as a decimal, but the integer pattern takes only digits after an optional
  // minus sign. "1e3" fails both patterns, although `Number` would read it as 1000.
  for (const typed of ['100~200', '1.5万', '.', '-', ' ', '2.5', '5.', '1e3']) {
    await fill({ dev_num: typed })
    expect(valueShown('dev_num')).toBe(typed)
    await press('saveinfobtn')
    await reply('开发家数请填写整数!')
    expect(document.activeElement).toHaveAttribute('name', 'dev_num')
  }
  expect(it.bodies('flow/start')).toEqual([])
})

test('saves without checks validate numbers too: those of a section and of an edited row', async () => {
  const it = await phone()
  await openNew(it, 'views/qelfybx/Apply')
  await saveNew({ xglc: '浙江省区订货会费用申请', fee_wipe_no: 'BX-002', wipe_memo: '已经结束' })
  // Drops the requests of the first save, so that the final check covers only the rejected ones.
  it.sent.length = 0

  await openTab('报销明细')
  await press('编辑')
  await fill({ apply_wipe_je: '1,5' })
  await submitRow()
  await reply('申请核销数量(元)请填写数字!')
  await press('取消')

  await openTab('其它')
  await fill({ deduct_je: '1.5万' })
  await openTab('基本信息')
  await press('保存')
  await reply('扣款(元)请填写数字!')
  expect(valueShown('deduct_je')).toBe('1.5万')
  await press('nextbtn')
  await reply('扣款(元)请填写数字!')
  expect(it.sent).toEqual([])

  await fill({ deduct_je: '12。5' })
  expect(valueShown('deduct_je')).toBe('12.5')
})

test('a figure that is kept as text takes the ideographic full stop as its decimal point too', async () => {
  await openNew(await phone(), 'views/qelxchdqysq/Apply')
  await fill({ last_year_gj: '12。5' })
  expect(valueShown('last_year_gj')).toBe('12.5')
  // With the stop replaced, "约12." is still no decimal, so `normalize` returns the typed text and
  // prose keeps its punctuation.
  await fill({ last_year_gj: '约12。' })
  expect(valueShown('last_year_gj')).toBe('约12。')
})
