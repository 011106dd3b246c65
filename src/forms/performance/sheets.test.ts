/*
 * Drives the performance sheets on a simulated phone and checks both what the user sees and what
 * the backend receives. Tests that need a stored sheet get it from startSheet; the others open the
 * form themselves, for instance to change demo data or server responses before the first save.
 * Each phone brings its own backend, whose tables and recorded request bodies the tests read
 * directly.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  editRow,
  fill,
  inReach,
  openAsHandler,
  openNew,
  openTab,
  photo,
  press,
  settled,
  reply,
  save,
  saveNew,
  screenText,
  visibleElements,
  sendOn,
  takeStep,
  valueShown,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const sheet = 'views/qeljhzj/jhzjApply'
const [weekly, monthly, quarterly] = ['周绩效检查表', '月绩效检查表', '季绩效检查表']

/**
 * For anyone but a leader the spread of false adds nothing, so leader_flag is left as the form
 * sets it.
 */
async function startSheet(period_name: string, { path = sheet, leader = false } = {}) {
  const it = await phone()
  await openNew(it, path)
  await saveNew({ period_name, ...(leader && { leader_flag: '1' }) })
  return it
}

/**
 * The row is opened only to read its labels and then cancelled, so that no open row is left behind
 * for the next call.
 */
async function labelsAfter(tab: string, button: string) {
  await openTab(tab)
  await press(button)
  const labels = visibleElements('[data-rows] .label').map((label) => label.textContent)
  await press('取消')
  return labels.join(' ')
}

const lastItem = (it: Phone) => it.backend.tables.rows('oa_plan_zj_dtl').at(-1)!

// The kind of sheet and the leader flag together decide the labels. A monthly sheet shows 季度目标 and
// 本月目标 to a leader, but only 本月目标 to others, who get 得分 in the review instead of the cumulative
// columns.
test.each([
  [weekly, false, '月度目标 本周目标 本周实绩 累计实绩 累计进度', '月度目标 本周目标 计划累计 计划进度'],
  [monthly, true, '季度目标 本月目标 本月实绩 累计实绩 累计进度', '季度目标 本月目标 计划累计 计划进度'],
  [monthly, false, '本月目标 本月实绩 得分', '本月目标 计划累计 计划进度'],
  [quarterly, true, '本季目标 本季实绩 得分', '本季目标 计划累计'],
])('the columns of %s, of a leader: %s', async (type, leader, review, plan) => {
  await startSheet(type, { leader })
  expect(await labelsAfter('上期回顾', '编辑')).toBe(`考核项 权重 ${review} 差异分析 改进事项`)
  expect(await labelsAfter('本期目标', '新增')).toBe(`考核项 权重 ${plan} 策略措施`)
})

test("the superior scores a sheet under the applicant's name, then the applicant ends it", async () => {
  const it = await startSheet(quarterly)
  const { period_name } = it.backend.tables.get('pub_period', 'period_class', '季度')
  await editRow('上期回顾', '销售回款', { fact_jg: '29万', cy_analyse: '回款延期' })
  await addRow('本期目标', { kh_item_name: '新品铺货' })
  await sendOn('王建国')

  const request = await openAsHandler(it, sheet)
  expect(request.flow_title).toBe(`陈晓雯季绩效检查表(${period_name})`)
  // The superior is the user now. A save that took the name from the user and not from the record
  // would store 王建国 here.
  await save('savebtn')
  expect(it.backend.tables.rows('oa_plan_zj').at(-1)).toMatchObject({ employee_name: '陈晓雯' })
  await editRow('上期回顾', '29万', { item_df: '87.5' })
  await openTab('上期活动')
  // Finding the activity on screen proves that the list is not empty, so the buttons are absent
  // because approvers may not change it.
  expect([screenText(), inReach('编辑'), inReach('删除')]).toEqual([
    expect.stringContaining('店员培训'),
    undefined,
    undefined,
  ])
  await sendOn('陈晓雯')

  await openAsHandler(it, sheet)
  await openTab('上期回顾')
  expect(screenText()).toMatch(/29万 得分 87\.5 差异分析 回款延期/)
  await photo()
  await takeStep('overbtn')
  expect(request.status).toBe('结束')
})

test('the applicant rewrites the measures, and an update keeps hidden columns', async () => {
  const it = await startSheet(weekly)
  await addRow('本期目标', { kh_item_name: '新品铺货', plan_cl: '先铺连锁' })
  // Sets columns that the applicant did not enter directly in the backend. This has to come before
  // the second row is added, because lastItem takes the last row of the table.
  Object.assign(lastItem(it), { pub_kh_item_id: 7, fact_jg: '5家' })
  await addRow('本期目标', { kh_item_name: '陈列' })
  await editRow('本期目标', '新品铺货', { item_goal: '20家' })
  const { BuzJSON } = it.bodies('record/update').at(-1) as { BuzJSON: string }
  // The stored plan_cl was 先铺连锁. It is sent empty because opening the row clears it and the test
  // enters nothing new.
  expect(JSON.parse(BuzJSON)).toMatchObject({
    pub_kh_item_id: 7,
    fact_jg: '5家',
    item_goal: '20家',
    plan_cl: '',
  })
})

test("a leader's monthly sheet needs its budget, and every sheet a target", async () => {
  await startSheet(monthly, { leader: true })
  // The checks report one problem at a time: first the budget, and only once a photo is attached
  // the empty list of targets.
  await press('nextbtn')
  await reply('阿米巴巴长的月度绩效检查表附件请必须上传预算表')
  await photo()
  await press('nextbtn')
  await reply('本期绩效目标不能为空')
})

test('two posts need no budget', async () => {
  const it = await phone()
  // The post is changed before the form opens, so that the form loads with it. No photo is taken,
  // yet the first message is already the one about targets.
  it.backend.tables.get('pub_employee', 'employee_no', 'A001').station_id = 4902
  await openNew(it, sheet)
  await saveNew({ period_name: monthly, leader_flag: '1' })
  await press('nextbtn')
  await reply('本期绩效目标不能为空')
})

test('a sheet is not started if its period already has one, or if that check fails', async () => {
  const it = await startSheet(weekly)
  // Empties the page stack, so that the next sheet opens as a new one beside the sheet already
  // started.
  stack.splice(0)
  await openNew(it, sheet)
  await press('savebtn')
  await reply('请填写周期!')
  await fill({ period_name: weekly })
  await press('savebtn')
  await reply('此数据已存在,请到我发起的界面查询')
  await fill({ period_name: monthly })
  // No monthly sheet exists, so only the failed check itself can stop this save.
  it.setResponse('function/list2', () => Response.json({ isSucceed: false, errorMsgTxt: '查询超时' }))
  await press('savebtn')
  await reply('查询超时')
  // The one start is that of startSheet; the three refused saves added none.
  expect(it.bodies('flow/start')).toHaveLength(1)
})

test('a sheet whose start is unconfirmed is not its own duplicate', async () => {
  const it = await phone()
  await openNew(it, sheet)
  await fill({ period_name: weekly })
  // With all three answers lost, the form can neither see that the start succeeded nor look it up
  // afterwards.
  for (const service of ['flow/start', 'flow/own', 'function/list']) it.setResponse(service, 'loseAnswer')
  await press('savebtn')
  await expect.poll(() => it.bodies('flow/start')).toHaveLength(1)
  await settled()
  expect(screenText()).not.toContain('保存数据成功')
  for (const service of ['flow/start', 'flow/own', 'function/list']) it.setResponse(service, 'answer')
  await press('savebtn')
  await reply('保存数据成功')
  // The second press has to recognise the sheet created by the first, neither starting another nor
  // reporting a duplicate.
  expect(it.bodies('flow/start')).toHaveLength(1)
})

test("the review is not shown as empty while the previous sheet's key has not loaded", async () => {
  const it = await phone()
  await openNew(it, sheet)
  await fill({ period_name: weekly })
  // The sheet is stored but the read that follows fails, so a success message and an error both
  // appear.
  it.setResponse('record/single', () => Response.json({ isSucceed: false, errorMsgTxt: '读取失败' }))
  await press('savebtn')
  await reply('保存数据成功')
  await reply('读取失败')
  expect(screenText()).toContain('保存未完成')
  await openTab('上期回顾')
  // Whether there was a previous sheet is unknown without its key, so the list must not claim that
  // there was none.
  expect(screenText()).not.toContain('上期没有')
  it.setResponse('record/single', 'answer')
  await save()
  await openTab('上期回顾')
  await expect.poll(screenText).toContain('销售回款')
  expect(it.bodies('flow/start')).toHaveLength(1)
})

test('a daily plan needs an item, which cannot be edited and shows in the report', async () => {
  const it = await startSheet(weekly, { path: 'views/qelrcxdjh/Apply' })
  expect(valueShown('oaSPYJValue')).toBeUndefined()
  await press('nextbtn')
  await reply('本期目标不能为空')
  await addRow('本期目标', { item_name: '核对返利' })
  expect(inReach('编辑')).toBeUndefined()
  // The report opens on the same phone and so reads the item just stored.
  it.open('views/qelreport/rcjhbb')
  await settled()
  await expect.poll(screenText).toContain('核对返利')
})

test('a choice that was undone leaves nothing to save', async () => {
  await startSheet(monthly)
  await fill({ leader_flag: '1' })
  await fill({ leader_flag: '0' })
  void goBack()
  await settled()
  // A question about unsaved changes would appear among these dialogs.
  expect(shown.dialogs).toEqual([])
})

test('a terminal plan needs an attachment to be submitted', async () => {
  const it = await phone()
  await openNew(it, 'views/qelxdjhgz/Apply')
  // This form sets no message for a missing period, so it can be saved without one and reaches the
  // attachment check.
  await save()
  await press('nextbtn')
  await reply('请上传附件后，转下步！')
})
