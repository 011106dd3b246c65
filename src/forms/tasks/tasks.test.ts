/*
 * Drives both task boards as a user would and compares the requests they send with the expected
 * procedure calls, or the rows left in the test backend with the expected tables. Small helpers
 * tap, fill and confirm; others build the expected calls. The main scenarios run for two page sets
 * that name their database types differently. The later tests cover lost and refused responses,
 * tasks moved between days, the filter and the completion rate.
 */
import { describe, expect, test } from 'vitest'
import { dayText, inDays } from '../../../backend/server/dates'
import * as user from '../../../tests/forms'
import { called, expectWrites, newest, stored, type Parameters } from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { call } from '../../../tests/pickers'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const dayIn = (days: number) => dayText(inDays(days))
const [employee, department, post] = [2001, 1001, 3001]
const [display, archive, receipts] = [
  '完成重点连锁的陈列检查',
  '整理客户档案并补全联系人',
  '核对上月的费用和票据',
]
/**
 * Finds the key by the task's text, so the tests don't depend on how the stored tasks are
 * numbered.
 */
const keyOf = (task_content: string) => stored('hr_task_bar', 'hr_task_bar_id', { task_content })

/**
 * Gives undefined when no visible card has the text, which the tests also use to show that a task
 * has left the list.
 */
const cardOf = (text: string) => user.visibleElements('article').find((card) => card.innerText.includes(text))
const lastList = (it: Phone) => it.bodies('function/list2').at(-1)

async function tap(text: string, button: string) {
  // The list may still be loading or redrawing, and a card looked up too early could be missing or
  // replaced.
  await user.settled()
  cardOf(text)!.querySelector<HTMLElement>(button)!.click()
}

async function agree(question: string) {
  await user.reply(question, '是')
  await user.settled()
}

async function saveRow(values: user.Values) {
  await user.fill(values)
  await user.submitRow()
  await user.settled()
}

async function filter(values: user.Values) {
  await user.press('search')
  await user.fill(values)
  await user.press('done')
  await user.settled()
}

/**
 * These parameters are the same whether a task is saved alone or along with its report. The end
 * flag is 0 in both cases, as only the separate status call ends a task.
 */
const ofTask = (start: string, end: string, content: string): Parameters => ({
  in_employee_id: ['integer', employee],
  in_start_date: ['text', start],
  in_end_date: ['text', end],
  in_end_flag: ['text', 0],
  in_task_content: ['text', content],
})

/**
 * The key is allocated before the first save, so adding and later editing the same task must both
 * send it.
 */
const taskSaved = (task: Parameters, budget: unknown) =>
  called('pro_hr_task_bar_edit', {
    in_hr_task_bar_id: ['integer', newest('hr_task_bar')],
    ...task,
    budget_je: ['integer', budget],
  })

const statusSet = (task: string, flag: number) =>
  called('pro_hr_task_bar_yesno', {
    in_hr_task_bar_id: ['integer', keyOf(task)],
    in_end_flag: ['integer', flag],
  })

const report = {
  fact_jg: '查完三家',
  dtl_memo: '缺货一家',
  fact_fee: '120',
  fact_jd: '60',
  time_memo: '上午',
}
/**
 * `task` stays empty for the short report, which leaves the task itself alone. The other report
 * passes the task's fields here, because it writes both in one call.
 */
const reportSaved = (key: unknown, task: Parameters = {}) =>
  called('pro_oa_task_bar_report_dtl_edit', {
    in_oa_task_bar_report_dtl_id: ['integer', key],
    in_hr_task_bar_id: ['integer', keyOf(display)],
    in_fact_jg: ['text', '查完三家'],
    in_dtl_memo: ['text', '缺货一家'],
    in_fact_fee: ['integer', '120'],
    in_fact_jd: ['integer', '60'],
    in_time_memo: ['text', '上午'],
    ...task,
  })

// Only the list queries use these type names. The procedures that write send the same types in
// both sets.
describe.each([
  ['views', 'integer', 'text'],
  ['views_wf2', 'int', 'varchar'],
])('in %s', (set, integer, text) => {
  const planAsked = (who: number, from: string, to: string, flag: number) =>
    call('gethrtaskbarinfoif', [
      ['in_employee_id', text, who],
      ['in_start_date', text, from],
      ['in_end_date', text, to],
      ['in_all_flag', integer, flag],
    ])
  const dayAsked = (who: number, station: number, day: string) =>
    call('getoataskreportdtlbyday', [
      ['in_employee_id', integer, who],
      ['in_dep_station_id', integer, station],
      ['in_date1', 'varchar', day],
    ])
  // Removes the leading zeros, as the plan page does for its end date: "2024-03-05" becomes
  // "2024-3-5".
  const tomorrow = dayIn(1).replaceAll('-0', '-')

  test.each(['qelwdrwjhzj', 'qelwdrwjhzj3'])(
    'the plan of %s adds, edits, ends and restarts',
    async (folder) => {
      const it = await phone()
      await user.openNew(it, `${set}/${folder}/Examine`)
      expect(lastList(it)).toEqual(planAsked(employee, dayIn(0), tomorrow, 0))

      // It falls outside the listed days, and the order of its dates is not checked.
      const task = ofTask(dayIn(9), dayIn(8), '筹备科室会')
      // An untouched budget is sent as its initial number 0, whereas the one typed in below is
      // sent as the text "500".
      await expectWrites(it, taskSaved(task, 0), async () => {
        await user.press('addchanp')
        await saveRow({ task_content: '筹备科室会', start_date: dayIn(9), end_date: dayIn(8) })
      })
      // The new key is requested before anything is written.
      expect(it.bodies('function/procedure')[0]).toEqual({
        FuncName: 'getnewno',
        FucParms: [{ FieldName: 'in_field_name', DBType: 'varchar' }],
      })
      await expectWrites(it, taskSaved(task, '500'), async () => {
        await tap('筹备科室会', '.editbtn')
        await saveRow({ budget_je: '500' })
      })

      await tap(display, '.delbtn')
      await expectWrites(it, statusSet(display, 1), () => agree('确定结束？'))
      // Ending a task takes its card off the plan at once.
      expect(cardOf(display)).toBeUndefined()

      await filter({ starttime: dayIn(-30), endtime: dayIn(-9), seltext: '已结束' })
      expect(lastList(it)).toEqual(planAsked(employee, dayIn(-30), dayIn(-9), 1))
      await tap(receipts, '.delbtn')
      await expectWrites(it, statusSet(receipts, 0), () => agree('确定启动？'))
      // The restarted task keeps its card, with its new status, though the filter asks for ended
      // tasks.
      expect(user.visibleElements('article').map((card) => card.innerText)).toEqual([
        expect.stringContaining('未结束'),
      ])
    },
  )

  test('the daily report adds a task, ends another with its changes, and submits the chosen day', async () => {
    const it = await phone()
    await user.openNew(it, `${set}/qelwdrwjhzj3/Apply`)
    expect(lastList(it)).toEqual(dayAsked(employee, post, dayIn(0)))

    await user.press('addchanp')
    await user.fill({ task_content: '筹备科室会', start_date: dayIn(1), end_date: dayIn(0) })
    // Unlike the plan page, the daily report checks the order of the dates, so nothing is saved
    // until the end date is corrected.
    await user.reply('结束日期不能小于开始日期！')
    await expectWrites(it, taskSaved(ofTask(dayIn(1), dayIn(1), '筹备科室会'), '300'), () =>
      saveRow({ end_date: dayIn(1), budget_je: '300' }),
    )
    expect(cardOf('筹备科室会')).toBeDefined()

    await tap(display, '.editbtn')
    await user.fill({ ...report, budget_je: '900' })
    await user.press('retbtn')
    const task: Parameters = { ...ofTask(dayIn(-3), dayIn(4), display), in_budget_je: ['integer', '900'] }
    // The order matters: the changes made in the editor are saved first, with key 0 for a new
    // report, and only then is the task ended.
    await expectWrites(it, [reportSaved(0, task), statusSet(display, 1)], () => agree('确定结束？'))
    // In a day's list an ended task keeps its card, whereas in the plan it disappears.
    expect(cardOf(display)?.innerText).toMatch(/^结束/)

    // Changing the day reloads the list, and submitting must then send that day, not today.
    await user.fill({ datetime: dayIn(-1) })
    await user.settled()
    expect(lastList(it)).toEqual(dayAsked(employee, post, dayIn(-1)))
    await user.press('submit')
    const submitted = called('pro_report_date_edit', {
      in_employee_id: ['integer', employee],
      in_employee_name: ['text', '陈晓雯'],
      in_report_date: ['text', dayIn(-1)],
    })
    await expectWrites(it, submitted, () => agree('是否提交？'))
    // An empty stack shows that the page closed itself after submitting.
    expect([shown.toast, stack.length]).toEqual(['提交成功！', 0])
  })

  test('the short report saves a row once, adds a task for its day, and follows the plan', async () => {
    const it = await phone()
    await user.openNew(it, `${set}/qelwdrwjhzj/Apply`)
    // The first save sends key 0 and gets no key back. The second must therefore look the report
    // up in the day's list and send its real key; another 0 would add a second report.
    for (const key of [0, newest('oa_task_bar_report_dtl')]) {
      await tap(display, '.editbtn')
      await expectWrites(it, reportSaved(key), () => saveRow(report))
    }
    await user.press('addchanp')
    // No dates are filled in: the short report sets both to the chosen day.
    await expectWrites(it, taskSaved(ofTask(dayIn(0), dayIn(0), '补货'), 0), () =>
      saveRow({ task_content: '补货' }),
    )

    await user.press('checkchanp')
    await tap(archive, '.delbtn')
    await agree('确定结束？')
    await goBack()
    // Going back fires `refresh` on the report page, which reloads its list. That takes time,
    // hence the polling.
    await expect.poll(() => cardOf(archive)?.innerText).toMatch(/^结束/)
  })

  // The boards differ in both requests: one asks for people by department and then for a plan, the
  // other by employee and then for a day. The day's request has 0 as its station, since the
  // subordinate's post is not known.
  test.each([
    [
      'qelwdrwjhzj',
      call('getcurdatebyid', [['in_station_id', text, department]]),
      planAsked(2004, dayIn(0), tomorrow, 0),
    ],
    [
      'qelwdrwjhzj3',
      call('getReportdatebyemployeeid', [['in_employee_id', integer, employee]]),
      dayAsked(2004, 0, dayIn(0)),
    ],
  ])(
    "a manager sees in %s who has reported, and ends a subordinate's task",
    async (folder, people, tasks) => {
      const it = await phone()
      await user.openNew(it, `${set}/${folder}/jhwcqklist`)
      expect(lastList(it)).toEqual(people)
      expect(user.screenText()).toMatch(/吴俊杰 工号 A004 部门 浙江省区 今日 已上报.*郑雅琴 .* 今日 未上报/)

      cardOf('吴俊杰')!.click()
      await tap(display, '.delbtn')
      expect(lastList(it)).toEqual(tasks)
      await agree('确定结束？')
      // Checked in the backend as well, because a card that disappears doesn't prove that the task
      // was ended.
      expect(it.backend.tables.get('hr_task_bar', 'employee_id', 2004).status).toBe(1)
      expect(cardOf(display)).toBeUndefined()
      // A manager can't add or edit here, only end or restart.
      expect(user.visibleElements('#addchanp, .editbtn')).toEqual([])
    },
  )
})

test('a report whose response was lost is not stored twice', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelwdrwjhzj3/Apply')
  await tap(display, '.editbtn')
  // The server stores the report, but the page doesn't learn of it and must remember that it may
  // exist.
  it.setResponse('function/procedure', 'loseAnswer')
  await saveRow(report)
  it.setResponse('function/procedure', 'answer')
  // Without the list the page can't find out whether the report exists, so it must refuse to save
  // instead of sending key 0 again.
  it.setResponse('function/list2', 'refuse')
  await saveRow({ fact_jd: '80' })
  expect(shown.toast).toBe('没有保存成功，请稍后重试')
  it.setResponse('function/list2', 'answer')
  // The editor still holds the 80 from the refused attempt. Now the list supplies the key, and the
  // stored report changes from 60 to 80.
  await saveRow({})
  expect(it.backend.tables.rows('oa_task_bar_report_dtl')).toMatchObject([{ fact_jd: 80 }])
})

// The first save of 60 creates the report in both cases. The second needs its key from the list of
// the chosen day: a task planned for that day is found and gets 80, but one planned five days
// ahead is not, so 60 remains and a message asks for the other day.
test.each([
  ['on the chosen day', -1, [{ report_date: dayIn(-1), fact_jd: 80 }]],
  ['on another day', 5, [{ fact_jd: 60 }]],
])('a task that was just added %s gets one report', async (_, days, reports) => {
  const it = await phone()
  await user.openNew(it, 'views/qelwdrwjhzj3/Apply')
  await user.fill({ datetime: dayIn(-1) })
  await user.press('addchanp')
  await saveRow({ task_content: '补货', start_date: dayIn(days), end_date: dayIn(days) })
  for (const fact_jd of ['60', '80']) {
    await tap('补货', '.editbtn')
    await saveRow({ fact_jd })
  }
  if (days > 0) await user.reply('请换到任务所在的日期再修改')
  const { hr_task_bar_id } = it.backend.tables.get('hr_task_bar', 'task_content', '补货')
  const rows = it.backend.tables.rows('oa_task_bar_report_dtl')
  expect(rows.filter((row) => row.hr_task_bar_id === hr_task_bar_id)).toMatchObject(reports)
})

test('a task without a report can be moved to another day, and corrected there', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelwdrwjhzj3/Apply')
  // None of these changes touches a report field, so each is saved as a task only. Had the first
  // one created a report, the second would look for its key on a day where the task is no longer
  // listed.
  const changes: user.Values[] = [{ start_date: dayIn(1) }, { budget_je: '900' }, { budget_je: '700' }]
  for (const change of changes) {
    await tap(display, '.editbtn')
    await saveRow(change)
  }
  const task = it.backend.tables.get('hr_task_bar', 'task_content', display)
  expect(task).toMatchObject({ start_date: dayIn(1), budget_je: 700 })
})

test('a manager sees a message when a subordinate has no tasks', async () => {
  await user.openNew(await phone(), 'views/qelwdrwjhzj3/Checkemployee', { employee_id: 2002 })
  expect(user.screenText()).toContain('这一天没有任务')
})

test('a refusal to end a task is shown and keeps its row, and no task is saved without a key', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelwdrwjhzj/Examine')
  it.setResponse('function/procedure', 'refuse')
  await tap(display, '.delbtn')
  await agree('确定结束？')
  await user.reply('服务器拒绝')
  // The card still reads as not ended, because the list changes only after the server accepts.
  expect(cardOf(display)?.innerText).toContain('未结束')

  await user.press('addchanp')
  // The refusal now hits the request for a new key, so the row must not be written at all.
  await expectWrites(it, [], () => saveRow({ task_content: '补货' }))
  await user.reply('没有取得明细编号')
})

test('the filter requires both dates, and works without the user and without a status', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelwdrwjhzj/Checkemployee', { employee_id: 2004 })
  it.setResponse('*', 'refuse')
  await filter({ starttime: dayIn(3) })
  await user.reply('请选日期！')
  // The end lies a day before the start, which the filter accepts: it only requires that both are
  // present.
  await user.fill({ endtime: dayIn(2) })
  await user.press('done')
  await user.settled()
  // With no status chosen, the flag is sent as 0.
  const values = [2004, dayIn(3), dayIn(2), 0]
  expect(lastList(it)).toMatchObject({ FucParms: values.map((FieldValue) => ({ FieldValue })) })
  // The refused request leaves the tasks that were listed, under their own range.
  expect(user.visibleElements('article')).toHaveLength(2)
  // The record returns to its former range along with the tasks, so the filter never describes a
  // list that isn't shown.
  expect(user.valueShown('search')).toContain(`${dayIn(0)} 至 ${dayIn(1)}`)
  expect(user.screenText()).toContain('明细没有加载成功')
})

// The rate is the share of people whose last report is from today, whatever its time: two of three
// give 66.67%, and one of eight gives 12.5%. With nobody to count it must be 0%, not the result of
// dividing by zero.
test.each([
  [[`${dayIn(0)}T08:30:00`, dayIn(0), dayIn(-1)], '66.67%'],
  [[dayIn(0), ...Array<null>(7).fill(null)], '12.5%'],
  [[], '0%'],
])('the completion rate of %j is %s', async (days, rate) => {
  const it = await phone()
  // The rows travel as JSON text inside a single result row, and each person's position serves as
  // the employee id.
  const out_result = JSON.stringify(days.map((report_date, employee_id) => ({ employee_id, report_date })))
  it.setResponse('function/list2', () => Response.json({ isSucceed: true, executedModel: [{ out_result }] }))
  it.open('views/qelwdrwjhzj3/jhwcqklist')
  await expect.poll(user.screenText).toContain(`完成率 ${rate}`)
})
