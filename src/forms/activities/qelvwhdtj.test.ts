/*
 * Drives the daily-result pages through a simulated phone and checks the screen, the requests and
 * the stored rows. The first tests cover the rows of a day: their growth, their stamp and how many
 * may exist. The others cover the choice of the day, which depends on an earliest day fetched from
 * the server, so they set how `function/procedure` responds before the page opens and, in one
 * case, change it afterwards.
 */
import { expect, test } from 'vitest'
import { dayText, inDays } from '../../../backend/server/dates'
import * as user from '../../../tests/forms'
import { added, expectWrites, mine, newest, updated } from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { today } from '../../core/utils/dates'
import { shown } from '../../platform/dialogs'

const yesterday = dayText(inDays(-1))
/**
 * The columns the form fills in itself; station and day are also what the rows are queried by.
 */
const stamp = (hdrq: string) => ({ zrr: mine('employee_name'), hdrq, station_id: mine('station_id') })

async function add(values: user.Values) {
  await user.press('addchanp')
  await user.fill(values)
  await user.press('save')
}

async function editLast(values: user.Values) {
  await user.press('编辑')
  await user.fill(values)
  await user.submitRow()
}

test('a store has one result a day, with its growth', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelvwhdtj/Apply')
  expect(it.bodies('record/list')).toEqual([
    {
      TableName: 'oa_xs_vwcfmx',
      SQLQueryFields: [
        { FieldName: 'station_id', OP: '=', Value: expect.any(Number), FieldType: 'int' },
        { FieldName: 'hdrq', OP: '=', Value: today(), FieldType: 'vachar' },
      ],
    },
  ])
  // The growth is (7 - 6) / 6 × 100 = 16.67; `mdsl` is not typed and keeps its initial 0.
  const typed = { mdmc: '仁和药店', hdqrj: '6', hddrj: '7' }
  const row = { oa_xs_vwcfmx_id: 0, ...typed, mdsl: 0, zzl: '16.67', ...stamp(today()) }
  await expectWrites(it, added('oa_xs_vwcfmx', row), () => add(typed))
  await user.press('addchanp')
  await user.reply('只允许有一条内容')

  // Growth from 0 has no rate, so the edit must replace 16.67 by 0 instead of leaving it.
  const changed = { ...row, oa_xs_vwcfmx_id: newest('oa_xs_vwcfmx'), hdqrj: '0', zzl: 0 }
  await expectWrites(it, updated('oa_xs_vwcfmx', changed), () => editLast({ hdqrj: '0' }))

  // When the rows of the other day are refused, the old ones must vanish and adding must stop,
  // since that day may already have its row.
  it.setResponse('record/list', 'refuse')
  await user.fill({ datetime: yesterday })
  expect(user.screenText()).not.toContain('仁和药店')
  await user.press('addchanp')
  await user.reply('明细没有加载成功')
})

test('a chain has one result a day, also after an edit', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelvwhdtj/Examine')
  const typed = { mdmc: '百姓缘大药房武林店', mdsl: '4', hdqrj: '10', hddrj: '8' }
  const row = (day: string) =>
    added('oa_xs_lsdxsyhd', { oa_xs_lsdxsyhd_id: 0, ...typed, zzl: '-20.00', mdid: '', ...stamp(day) })
  await expectWrites(it, row(today()), () => add(typed))

  await add(typed)
  await user.reply('同一个连锁一天只有一条！')
  await user.fill({ mdmc: '康寿堂大药房城西店' })
  await user.press('save')
  // The second row may not take over the chain of the first, but passes below under its own name.
  await editLast({ mdmc: typed.mdmc })
  await user.reply('同一个连锁一天只有一条！')
  await user.fill({ mdmc: '康寿堂大药房城西店', mdsl: '9' })
  await user.submitRow()
  expect(it.backend.tables.rows('oa_xs_lsdxsyhd').map(({ mdsl }) => mdsl)).toEqual(['4', '9'])

  await user.fill({ datetime: yesterday })
  await expectWrites(it, row(yesterday), () => add(typed))
})

// The earliest day is seven days back: -7 is still accepted, while -8 and tomorrow fall back to
// today, as yesterday does when no usable answer came.
test.each([
  ['answer', -7, -7],
  ['answer', -8, 0],
  ['answer', 1, 0],
  ['lose', -1, 0],
  ['nonsense', -1, 0],
] as const)(
  'with the earliest allowed day (%s), choosing day %i shows day %i',
  async (mode, chosen, shown) => {
    const it = await phone()
    it.setResponse('function/procedure', mode)
    await user.openNew(it, 'views/qelvwhdtj/Apply')
    await user.fill({ datetime: dayText(inDays(chosen)) })
    expect(user.valueShown('datetime')).toBe(dayText(inDays(shown)))
  },
)

test('after a lost answer the earliest day is asked for again when a day is chosen', async () => {
  const it = await phone()
  it.setResponse('function/procedure', 'lose')
  await user.openNew(it, 'views/qelvwhdtj/Apply')
  it.setResponse('function/procedure', 'answer')
  await user.fill({ datetime: dayText(inDays(-8)) })
  expect([user.valueShown('datetime'), shown.toast]).toEqual([today(), `最早只能选择 ${dayText(inDays(-7))}`])

  await user.fill({ datetime: yesterday })
  expect(user.valueShown('datetime')).toBe(yesterday)
  expect(it.bodies('function/procedure')).toHaveLength(2)
  // The rejected day must not show up here: rows are queried only for days that were accepted.
  const days = it.bodies('record/list').map((query) => JSON.stringify(query).match(/\d{4}-\d\d-\d\d/)?.[0])
  expect(days).toEqual([today(), yesterday])
})

test('a day chosen before the earliest one has arrived is taken once it has', async () => {
  const it = await phone()
  const late = Promise.withResolvers<Response>()
  it.setResponse('function/procedure', () => late.promise)
  await user.openNew(it, 'views/qelvwhdtj/Apply')
  await user.fill({ datetime: yesterday })
  late.resolve(Response.json({ isSucceed: true, executedModel: JSON.stringify({ rq: yesterday }) }))
  await expect.poll(() => user.valueShown('datetime')).toBe(yesterday)
  // The choice waits for the request already under way instead of sending a second one.
  expect(it.bodies('function/procedure')).toHaveLength(1)
})
