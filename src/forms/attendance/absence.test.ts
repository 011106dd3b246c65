/*
 * Checks how the attendance forms treat dates: which periods they refuse, how they count days and
 * half days, and what they send afterwards. The tests type into real pages on a test phone and
 * read the dialogs, except for the table of leaveDays, which calls the function directly. Dates
 * are fixed where a count is checked and relative to today where punch records are listed.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { dayText, inDays } from '../../../backend/server/dates'
import { openNew, openTab, saveNew, visibleElements } from '../../../tests/forms'
import { answer, button, control, handle, phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
import { leaveDays } from './parts/leave'

const tooEarly = '结束日期不能小于开始日期！'

test('a day before the start of its period is refused, and its field is empty again', async () => {
  const it = await phone()
  it.open('views/qelccsq/Apply', { flow_versionid: 102 })
  await control('trip_date').fill('2026-03-04')
  await control('trip_end_date').fill('2026-03-02')
  await answer(tooEarly)
  await expect.element(control('trip_end_date')).toHaveValue('')
  await control('trip_end_date').fill('2026-03-06')
  // Both ends count, so March 4 to 6 makes three days.
  await expect.element(control('trip_day_num')).toHaveValue('3')
  await control('saveinfobtn').click()
  await answer('保存数据成功')

  // The server returns its dates with a time.
  const dates = { trip_date: '2026-03-04T00:00:00', trip_end_date: '2026-03-06T00:00:00' }
  it.setResponse('record/single', () => Response.json({ isSucceed: true, executedModel: dates }))
  await handle(it, 'views', 'qelccsq/Examine')
  // The new end equals the stored start, which now carries a time. Compared as plain text,
  // 2026-03-04 would sort before 2026-03-04T00:00:00 and be refused, so the time has to be dropped
  // first.
  await control('trip_end_date').fill('2026-03-04')
  await expect.element(control('trip_day_num')).toHaveValue('1')
})

test.each(['views', 'views_wf2'])('in %s, a return before the day of going out is accepted', async (set) => {
  const it = await phone()
  it.open(`${set}/qelwcsq/Apply`, { flow_versionid: 101 })
  await control('out_date').fill('2026-03-04')
  await control('back_date').fill('2026-03-02')
  await expect.element(control('back_date')).toHaveValue('2026-03-02')
  expect(shown.dialogs).toEqual([])
})

// Both days count, less half a day for an afternoon start and half for a morning end: March 2
// afternoon to March 4 morning is 3 - 0.5 - 0.5 = 2. Reversed halves of a single day still give 1,
// and the weekend of March 7 and 8 counts in full.
test.each([
  ['2026-03-02', '上午', '2026-03-02', '下午', 1],
  ['2026-03-02', '下午', '2026-03-02', '上午', 1],
  ['2026-03-02', '下午', '2026-03-02', '下午', 0.5],
  ['2026-03-02', '上午', '2026-03-04', '下午', 3],
  ['2026-03-02', '下午', '2026-03-04', '上午', 2],
  ['2026-03-02', '上午', '2026-03-04', '上午', 2.5],
  ['2026-03-06', '上午', '2026-03-09', '下午', 4],
])('a leave from %s %s to %s %s', (start, startHalf, end, endHalf, days) => {
  expect(leaveDays(start, startHalf, end, endHalf)).toBe(days)
})

test('a leave needs an end after its start and, in annual leave, a balance', async () => {
  const it = await phone()
  it.open('views/qelxjsq/Apply', { flow_versionid: 103 })
  await control('xjlxpicker').click()
  await button('年假').click()
  await expect.element(screen.getByText('剩余可休5天！')).toBeVisible()
  // Quotes, a backslash, a line break and a tag must all arrive unchanged in the JSON text
  // compared below.
  await control('rest_memo').fill('回家"探亲"\\\n<b>')

  await control('rest_start_date').fill('2026-03-02')
  // The balance is 5 days, so 6 are refused and exactly 5 pass. An end one day before the start
  // gives 0 days and another message than the -2 of February 27.
  for (const [end, days, message] of [
    ['2026-03-07', 6, '申请天数不能大于年假剩余天数！'],
    ['2026-03-01', 0, '请选择休假结束时间!'],
    ['2026-02-27', -2, tooEarly],
    ['2026-03-06', 5, '保存数据成功'],
  ] as const) {
    await control('rest_end_date').fill(end)
    await expect.element(control('rest_day_num')).toHaveValue(String(days))
    await control('saveinfobtn').click()
    await answer(message)
  }
  // The list has a single entry, so the three refused attempts must not have started a flow.
  // Comparing the JSON as text also fixes the order of the fields.
  expect(it.bodies('flow/start')).toMatchObject([
    {
      buzjsonstring: JSON.stringify({
        rest_start_date: '2026-03-02',
        starttype: '上午',
        rest_end_date: '2026-03-06',
        endtype: '下午',
        rest_day_num: 5,
        rest_time_num: 0,
        rest_lx: '年假',
        rest_memo: '回家"探亲"\\\n<b>',
      }),
    },
  ])
})

test('an approver can save an appeal that was filed in no archive room', async () => {
  const it = await phone()
  it.open('views/qelbfkqss/Apply', { flow_versionid: 106 })
  await control('bf_rq').fill('2026-03-02')
  await control('lx_memo').fill('忘记签到')
  await control('saveinfobtn').click()
  await answer('保存数据成功')
  await handle(it, 'views', 'qelbfkqss/Examine')
  await control('saveinfobtn').click()
  await expect.element(screen.getByRole('status').getByText('保存成功')).toBeVisible()
})

test('an unsaved legacy leave request is not sent on', async () => {
  const it = await phone()
  it.open('views/xjsq/Apply')
  await control('nextbtn').click()
  await answer('请先保证基本信息！')
  expect([it.bodies('WebAPI/api/xjsq/addMainInfo'), stack.length]).toEqual([[], 1])
})

const day = (ago: number) => dayText(inDays(-ago))

test('an appeal lists the punch records of its period, also after that has changed', async () => {
  const it = await phone()
  await openNew(it, 'views/qelhr/kqssApply')
  await saveNew({ flow_archname: '浙江档案室', sskssj: day(7), ssjssj: day(1) })
  // The second period, 14 to 8 days ago, doesn't overlap the first, so a record left over from the
  // first list would fail the date comparison below.
  await saveNew({ sskssj: day(14), ssjssj: day(8) })
  await openTab('考勤记录')
  const days = visibleElements('article h3').map(({ innerText }) => innerText)
  expect(days).toHaveLength(5)
  expect(days.every((date) => date < day(7))).toBe(true)
})
