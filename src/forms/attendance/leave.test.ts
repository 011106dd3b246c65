/*
 * These tests drive the leave forms against a simulated backend: fill, save, then check what the
 * screen shows and what the tables hold. The application form is tested on year balances and on
 * the hours of a leave, the other form on the link to an earlier leave. Tests change backend rows
 * directly and make chosen requests fail through setResponse, which stays in force until it is set
 * again. The order of those calls thus decides which request is hit.
 */
import { expect, test } from 'vitest'
import {
  fill,
  openAsHandler,
  openNew,
  press,
  reply,
  saveNew,
  screenText,
  valueShown,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { tick } from '../../../tests/sheets'

const thisYear = new Date().getFullYear()
const nextYear = String(thisYear + 1)
/**
 * 1 to 6 March without half days counts both ends: 5 days apart plus 1 makes 6. The balances below
 * are chosen around that number.
 */
const weekOff = {
  rest_memo: '回家',
  rest_start_date: `${nextYear}-03-01`,
  rest_end_date: `${nextYear}-03-06`,
}

test('the balance of one year never decides on another; a lost one is requested again and refuses nothing', async () => {
  const it = await phone()
  // 8.4 minus 2.1 leaves 6.3 days, just enough for the 6 requested, so a refusal later can't come
  // from this year's balance.
  for (const balance of it.backend.tables.rows('pub_employee_year_rest_dtl'))
    Object.assign(balance, { year_rest_num: 8.4, use_num: 2.1 })
  await openNew(it, 'views/qelxjsq/Apply')
  await fill({ rest_lx: '年假', ...weekOff })
  expect(screenText()).toContain('年共有年假8.4天，已休2.1天，剩余可休6.3天！')

  it.setResponse('record/list', 'lose')
  await fill({ rest_year: nextYear })
  expect(screenText()).toContain(`${nextYear}年的年假余额没有查到`)
  expect(screenText()).not.toContain('剩余可休')

  // The lost balance is requested again on saving. The backend has no row for next year, so it
  // counts as 0 days and 6 are too many.
  it.setResponse('record/list', 'answer')
  await press('saveinfobtn')
  await reply('申请天数不能大于年假剩余天数！')
  expect(screenText()).toContain(`${nextYear}年共有年假0天，已休0天，剩余可休0天！`)

  // Choosing the year before and then next year again forces a new request, which is lost this
  // time. An unknown balance must not block the save.
  await fill({ rest_year: String(Number(nextYear) - 1) })
  it.setResponse('record/list', 'lose')
  await fill({ rest_year: nextYear })
  await saveNew({})
  // One start in total also shows that the refused attempt above sent nothing.
  expect(it.bodies('flow/start')).toHaveLength(1)
})

test('a leave that was stored against another balance can be corrected, but not extended', async () => {
  const it = await phone()
  const balance = { employee_id: 2001, year_num: Number(nextYear), year_rest_num: 10, use_num: 2 }
  const balances = it.backend.tables.rows('pub_employee_year_rest_dtl')
  balances.push(balance)
  await openNew(it, 'views/qelxjsq/Apply')
  await saveNew({ rest_lx: '年假', rest_year: nextYear, ...weekOff })
  // Now 10 - 8 = 2 days remain, fewer than the 6 already stored. A save that leaves the length
  // alone must still pass.
  balance.use_num = 8
  await saveNew({ rest_memo: '探亲' })

  await openAsHandler(it, 'views/qelxjsq/Apply', 'qelxjsq/Apply')
  // The reopened form shows this year's balance, although the leave was saved against next year's.
  expect(screenText()).toContain(`${thisYear}年共有年假`)
  await saveNew({ rest_memo: '回家探亲' })
  // The seventh day makes the leave longer than the stored one, so the balance is checked again.
  await fill({ rest_end_date: `${nextYear}-03-07` })
  await press('saveinfobtn')
  await reply('申请天数不能大于年假剩余天数！')
  // With 10 - 2 = 8 days left for next year, the 7 days fit once that year is chosen.
  balance.use_num = 2
  await saveNew({ rest_year: nextYear })
  expect(it.backend.tables.rows('oa_hr_rest').at(-1)).toMatchObject({
    rest_day_num: 7,
    rest_memo: '回家探亲',
  })
})

test.each(['refuse', 'lose'] as const)(
  'the leave shown is the one that is saved, also if its details fail to load (%s)',
  async (mode) => {
    const it = await phone()
    const { tables, flows } = it.backend
    const sick = tables.get('oa_hr_rest', 'rest_lx', '病假')
    const { oa_hr_rest_id } = tables.insert('oa_hr_rest', 'oa_hr_rest_id', { ...sick, rest_lx: '婚假' })
    await openNew(it, 'views/qelsqxj/Apply')
    await fill({ oa_hr_rest_id: '病假' })
    it.setResponse('record/single', mode)
    await fill({ oa_hr_rest_id: '婚假' })
    if (mode === 'refuse') await reply('服务器拒绝')
    // The label and the proof must belong to the marriage leave, not to the sick leave chosen
    // before, whose proof text contains 大于1天.
    expect(valueShown('oa_hr_rest_id')).toContain('婚假 2天')
    expect(screenText()).toContain('结婚证')
    expect(screenText()).not.toContain('大于1天')
    await saveNew({})
    expect(tables.rows('oa_hr_rest_xj')).toMatchObject([{ oa_hr_rest_id }])

    // The form's own record loads, but the leave it links to is refused, so the page has just its
    // key.
    it.setResponse('record/single', ({ body }) => {
      const isSucceed = (body as { TableName: string }).TableName === 'oa_hr_rest_xj'
      return Response.json({ isSucceed, errorMsg: '没有权限', executedModel: { oa_hr_rest_id } })
    })
    const { instanceid } = flows.views.instances.at(-1)!
    it.open('views/qelsqxj/Apply', { flow_instanceid: instanceid })
    await reply('没有权限')
    expect(valueShown('oa_hr_rest_id')).toBe('已选择')
    it.setResponse('record/single', 'answer')
    await press('重新加载')
    expect(valueShown('oa_hr_rest_id')).toContain('婚假 2天')
  },
)

test('a leave without a day count is offered and linked without one', async () => {
  const it = await phone()
  it.backend.tables.get('oa_hr_rest', 'rest_lx', '病假').rest_day_num = null
  await openNew(it, 'views/qelsqxj/Apply')
  await press('xzxj')
  await expect.poll(screenText).toMatch(/病假 \d{4}-/)
  await tick('病假')
  await press('done')
  // The date follows the type directly, with no day count or "null" between them.
  expect(valueShown('oa_hr_rest_id')).toMatch(/^病假\s\d{4}-/)
})

test('a day that is moved and moved back changes neither the hours of a leave nor anything else', async () => {
  const it = await phone()
  await openNew(it, 'views/qelxjsq/Apply')
  await saveNew({ rest_lx: '病假', ...weekOff, rest_end_date: weekOff.rest_start_date })
  // The 4 hours are set on the stored row itself, so that the reopened form loads them.
  const stored = Object.assign(it.backend.tables.rows('oa_hr_rest').at(-1)!, { rest_time_num: 4 })
  await openAsHandler(it, 'views/qelxjsq/Apply', 'qelxjsq/Apply')
  await fill({ rest_end_date: weekOff.rest_end_date })
  // While the end lies on another day, the hours would become 0. Back on the first day, the stored
  // 4 must return.
  await saveNew({ rest_end_date: weekOff.rest_start_date, rest_memo: '看病' })
  expect(stored).toMatchObject({ rest_time_num: 4, rest_day_num: 1, rest_memo: '看病' })
  await saveNew({ rest_end_date: weekOff.rest_end_date })
  expect(stored).toMatchObject({ rest_time_num: 0, rest_day_num: 6 })
})
