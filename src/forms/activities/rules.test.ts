/*
 * Runs the rules of the activity forms end to end: each test opens a page on a simulated phone,
 * types and presses as a user would, and compares the dialogs and the rows of the simulated
 * backend. Many tests change how a service responds midway, to tell a request that failed from one
 * that took effect although its answer was lost. Others alter a stored row directly, which stands
 * for old data or for another editor, and then reopen or save the page. The order of the steps
 * matters, because dialogs must be answered before the next action.
 */
import { describe, expect, test } from 'vitest'
import {
  addRow,
  editRow,
  fill,
  inReach,
  openAsHandler,
  openNew,
  openTab,
  press,
  reply,
  save,
  saveNew,
  screenText,
  visibleElements,
  sendOn,
  submitRow,
  valueShown,
} from '../../../tests/forms'
import { phone, type Phone, type ResponseMode } from '../../../tests/harness'
import { flowOf } from '../../../tests/requests'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
import { djcheck } from './parts/costs'

const filing = { flow_title: '武林店活动', flow_archname: '浙江档案室' }
/**
 * The figures 120 and 150 give a growth of 25.00, which a test below expects.
 */
const store = { ...filing, zdmc: '武林店', hdrq: '2027-01-09', qrdxl: '120', mbdxl: '150' }
const application = { ...store, dzmc: '王芳', sjh: '13800138000', yye: '8600', mdkc: '4', bhsl: '5' }

/**
 * Leaves the new request filled in but unsaved, so that a test can choose how the first save goes.
 */
async function begin(folder: string, values = {}) {
  const it = await phone()
  await openNew(it, `views/${folder}/Apply`)
  await fill(values)
  return it
}

/**
 * Loops because several dialogs can be waiting, or one can follow another. It suits tests that
 * don't care about the wording.
 */
async function dismissAll() {
  while (shown.dialogs.length) await reply('')
}

const samples = '试饮样品数量(盒)'

// A price equal to the cap passes and one cent more fails, as with 16.5 and 16.51. The cap for
// samples depends on the product, so without a product even 1 is refused and the message ends
// without a figure. Masks and bags have a cap of their own, whatever the product, and 展架 has none,
// so 999 passes.
test.each([
  [samples, '澄羽10ml*18支', '19.00', false],
  [
    samples,
    '澄羽10ml*18支',
    '19.01',
    '试饮样品（数量）单价：省外不能大于18.06，浙江区域线不能大于19，浙江KA线不能大于17.71',
  ],
  [samples, '澄羽10ml*12支', '16.5', false],
  [samples, '澄羽10ml*12支', '16.51', '试饮样品数量(盒)单价不能大于16.5'],
  [samples, '', '1', '试饮样品数量(盒)单价不能大于'],
  ['家庭装爆珠口罩(盒)', '', '3.25', false],
  ['家庭装爆珠口罩(盒)', '', '3.26', '家庭装爆珠口罩(盒)单价不能大于3.25'],
  ['包扎袋(含拉花 个)', '', '0.21', '包扎袋(含拉花 个)单价不能大于0.2'],
  ['展架', '澄羽10ml*12支', '999', false],
])('%s of %j at %s: %s', (mc, product, dj, error) => {
  expect(djcheck({ mc, dj }, product)).toBe(error)
})

describe('a store activity', () => {
  test('is submitted only with cost lines, which need a name and a capped price and are then locked', async () => {
    const it = await begin('qelvwhdhx', { ...store, hdcp: '澄羽10ml*12支' })
    await save()
    // The default lines are already there, but they don't count until one has been given a
    // quantity.
    await press('nextbtn')
    await reply('请填写申请明细后转下一步')
    visibleElements('.editbtn')[0]!.click()
    await fill({ dj: '16.51', sl: '2' })
    await submitRow()
    await reply('试饮样品数量(盒)单价不能大于16.5')
    await fill({ mc: '' })
    await submitRow()
    await reply('请填写名称！')
    // Cancelling discards the emptied name and the price of 16.51, so the next edit starts from
    // the stored line.
    await press('取消')
    await editRow('费用明细', samples, { sl: '2' })
    await sendOn()
    await openAsHandler(it, 'views/qelvwhdhx/Apply')
    await openTab('费用明细')
    // The amount is 2 boxes at 16.5, the price the line came with.
    expect(screenText()).toContain('33')
    expect(inReach('新增')).toBeUndefined()
    // The lock covers the cost lines only: the handler can still add attachments.
    await openTab('附件')
    expect(inReach('imageuploader')).toBeDefined()
  })

  test('gets the default lines that got lost before 下一步 asks for them', async () => {
    const it = await begin('qelvwhdhx', { ...store, hdcp: '澄羽10ml*12支' })
    it.setResponse('function/procedure', 'lose')
    await press('saveinfobtn')
    await dismissAll()
    it.setResponse('function/procedure', 'answer')
    // 下一步 fetches the lost lines first and then stops, so the user finds lines to fill in instead
    // of an empty list.
    await press('nextbtn')
    await reply('请填写申请明细后转下一步')
    expect(visibleElements('.editbtn').length).toBeGreaterThan(0)
  })

  // After `loseAnswer` the server has already created the lines, so the second save must not
  // double them to four. After `lose` that save has to create them. A refusal is final: it is
  // shown to the user, and the later save does not ask again.
  test.each<[ResponseMode, number]>([
    ['loseAnswer', 2],
    ['lose', 2],
    ['refuse', 0],
  ])('with response mode %s for its default lines ends with %i lines', async (mode, lines) => {
    const it = await begin('qelzvhx', { ...store, hdcp: '黛禾止鼾胶囊36s' })
    it.setResponse('function/procedure', mode)
    await press('saveinfobtn')
    expect(JSON.stringify(shown.dialogs).includes('服务器拒绝')).toBe(mode === 'refuse')
    if (mode === 'loseAnswer') expect(shown.toast).toBe('')
    await dismissAll()
    it.setResponse('function/procedure', 'answer')
    await save()
    expect(it.backend.tables.rows('oa_xs_zvhx_dtl')).toHaveLength(lines)
    // This brand needs no costs.
    await sendOn()
  })

  test('calculates the amount of a standard line that came without one', async () => {
    const it = await begin('qelzaqsq')
    await saveNew({ ...application, hdcp: '柏霁宁20mg*14s' })
    const [line] = it.backend.tables.rows('oa_xs_zaqsq_dtl')
    // `line` is the backend's own row, so this changes the stored data, and the expectation below
    // reads what the edit saved. Only the name is edited, yet the amount becomes 12 × 10 = 120.
    Object.assign(line!, { dj: 12, sl: 10, je: null })
    await openAsHandler(it, 'views/qelzaqsq/Apply', 'qelzaqsq/Apply')
    await editRow('费用明细', 'HP检测卡(份)', { mc: 'HP检测卡' })
    expect(line).toMatchObject({ mc: 'HP检测卡', je: 120 })
  })

  test('shows a stored 0, which counts as empty, as a placeholder', async () => {
    const it = await begin('qelzvsq')
    await saveNew({ ...application, hdcp: '黛禾止鼾胶囊36s' })
    // Set behind the form's back, as the required field could not be saved empty. The 0 must then
    // be asked for again like a missing value.
    it.backend.tables.rows('oa_xs_zvsq')[0]!.yye = 0
    await openAsHandler(it, 'views/qelzvsq/Apply', 'qelzvsq/Apply')
    expect(valueShown('yye')).toBe('')
    await press('saveinfobtn')
    await reply('请填写日营业额!')
  })

  test('saves 0 for a rate without figures, and keeps a rate, or none, whose figures were emptied', async () => {
    const it = await begin('qelvwdxhdhx', { ...store, hdcp: '澄羽10ml*12支' })
    await save()
    const [row] = it.backend.tables.rows('oa_xs_vwdxhdhx')
    // The chain figures were not typed, so their rate is saved as 0 because the record is new.
    expect(row).toMatchObject({ zzl: '25.00', lszzl: 0 })
    await openTab('基本信息')
    // Growth from 90 to 120 is 33.33, which must survive the next save, where one of its figures
    // is emptied. The store figures become 0 and 0 there, which gives a rate of 0.
    await saveNew({ lsqrdxl: '90', lsmbdxl: '120' })
    await saveNew({ lsmbdxl: '', qrdxl: '0', mbdxl: '0' })
    await openAsHandler(it, 'views/qelvwdxhdhx/Apply', 'qelvwdxhdhx/Apply')
    await saveNew({ memo: '雨天' })
    expect(row).toMatchObject({ zzl: 0, lszzl: '33.33', memo: '雨天' })
    // With both rates removed, the store rate is calculated again from its two zeros. The chain
    // rate has no complete figures and stays null, since the replacement by 0 applies only to new
    // records.
    Object.assign(row!, { zzl: null, lszzl: null })
    await openAsHandler(it, 'views/qelvwdxhdhx/Apply', 'qelvwdxhdhx/Apply')
    await saveNew({ memo: '晴天' })
    expect(row).toMatchObject({ zzl: 0, lszzl: null, memo: '晴天' })
  })
})

test('a line of a launch is complete when it is added, and never approved beyond its request', async () => {
  const it = await begin('qelxcphd')
  await saveNew({ hdmc: '上市会', hdsj: '2027-02-01' })
  await openTab('费用明细')
  await press('新增')
  // The approved 5 is typed first but complained about last: the limit of 2 × 2 = 4 exists only
  // once price and quantity are filled in.
  await fill({ spfy: '5' })
  for (const [message, values] of [
    ['请填写费用项目', { fyxm: '场地费' }],
    ['请填写单价', { dj: '2' }],
    ['请填写数量', { sl: '2' }],
    ['审批费用不能大于申请费用！', { spfy: '4' }],
  ] as const) {
    await submitRow()
    await reply(message)
    await fill(values)
  }
  await submitRow()
  await press('编辑')
  // An existing line may lose its price, but its requested amount then falls to 0, so the approved
  // 4 is too much until it is emptied as well.
  await fill({ dj: '' })
  await submitRow()
  await reply('审批费用不能大于申请费用！')
  await fill({ spfy: '' })
  await submitRow()
  const [line] = it.backend.tables.rows('oa_fee_xcphd_dtl')
  expect(line).toMatchObject({ dj: '', sqfy: 0 })

  // A price that is not a number gives no requested amount, and an unknown amount sets no limit,
  // so 40 is accepted. The stored text must also survive the edit.
  Object.assign(line!, { dj: '约20元', sqfy: null })
  await openAsHandler(it, 'views/qelxcphd/Apply', 'qelxcphd/Apply')
  await editRow('费用明细', '场地费', { spfy: '40' })
  expect(line).toMatchObject({ dj: '约20元', sqfy: null, spfy: '40' })
})

test('a launch write-off needs both counts, and has a rate of 0 where nobody registered', async () => {
  const it = await begin('qelxcpfb', { hdmc: '上市会', hdsj: '2027-02-01' })
  await press('saveinfobtn')
  await reply('请填写申请总人数')
  // A typed 0 counts as filled in; only a missing count is asked for. Five people present with
  // none expected would divide by 0, and the rate falls back to 0.
  await fill({ sqzrs: '0' })
  await press('saveinfobtn')
  await reply('请填写实到总人数')
  await saveNew({ sdzrs: '5' })
  expect(it.backend.tables.rows('oa_fee_xcpfb')).toMatchObject([{ dhl: 0 }])
})

test.each([
  ['qelzvhx', { ...store, hdcp: '黛禾止鼾胶囊36s' }, { qrdxl: 100 }, { mbdxl: '180' }, { zzl: '80.00' }],
  [
    'qelxcpfb',
    { hdmc: '上市会', hdsj: '2027-02-01', sqzrs: '40', sdzrs: '20' },
    { sqzrs: 50 },
    { sdzrs: '30' },
    { dhl: 60 },
  ],
])('the rate of %s follows the figures of two editors', async (folder, values, theirs, mine, rate) => {
  const it = await begin(folder)
  await saveNew(values)
  const [row] = it.backend.tables.rows(flowOf(it.backend, `views/${folder}/Apply`)!.version.table)
  // The other editor changes one figure and this page the other, so the rate must combine both:
  // (180 - 100) / 100 gives 80.00, and 30 of 50 gives 60. With the outdated figures of the page
  // they would be 50.00 and 75.
  Object.assign(row!, theirs)
  await openTab('基本信息')
  await fill(mine)
  await press('saveinfobtn')
  await reply('单据已被他人修改', '继续保存')
  expect(row).toMatchObject(rate)
})

const path = 'views/qelkshdsq/Apply'
/**
 * Counts from the first of the month, so the 31st cannot skip a short month, and the year rolls
 * over: one month after December 2027 is 2028年1月.
 */
const month = (ahead: number) => {
  const first = new Date(new Date().getFullYear(), new Date().getMonth() + ahead)
  return `${first.getFullYear()}年${first.getMonth() + 1}月`
}
const budget = { cw_period_name: month(0), cw_budget_name: '浙江省区' }
/**
 * Only rows that carry a budget name count as confirmed budgets.
 */
const applications = ({ backend }: Phone) =>
  backend.tables.rows('oa_fee_apply').filter(({ cw_budget_name }) => cw_budget_name)

/**
 * Stops after the confirming question, because the outcome differs: each caller answers or
 * dismisses what follows.
 */
async function fix() {
  await press('确定预算')
  await reply('请再次检查')
}

describe('the budget of a department activity', () => {
  test('needs a period, a department of that period, and a saved request', async () => {
    const it = await begin('qelkshdsq')
    await press('确定预算')
    await reply('请选择预算使用部门')
    await press('cybm')
    await reply('请选择财务周期!')
    await fill(budget)
    // Choosing the same period again keeps the department, so the next complaint is about saving.
    // Another period, chosen below, empties it.
    await fill({ cw_period_name: month(0) })
    await press('确定预算')
    await reply('请先保存基本信息！')
    await fill({ cw_period_name: month(1) })
    await press('确定预算')
    await reply('请选择预算使用部门')
    // Every refusal above must come before the server is asked to confirm anything.
    expect(it.bodies('function/procedure')).toEqual([])
  })

  test('is confirmed with its names after reopening, also if they were lost, and stays confirmed', async () => {
    const it = await begin('qelkshdsq')
    await saveNew({ ...filing, ...budget })
    // The reopened page then lacks the names of period and department, and must not confirm
    // without them. Once the service answers again, confirming fetches them without a new choice.
    it.setResponse('record/list', 'lose')
    await openAsHandler(it, path, 'qelkshdsq/Apply')
    await press('确定预算')
    await reply('没有取得财务周期和使用部门的名称，请稍后重试，或重新选择')
    it.setResponse('record/list', 'answer')
    await openTab('费用明细')
    expect(inReach('新增')).toBeUndefined()
    await openTab('基本信息')
    await fix()
    await reply('保存成功！')
    expect(applications(it)).toMatchObject([budget])

    await openAsHandler(it, path, 'qelkshdsq/Apply')
    // Pressing the period must open no picker now, since a confirmed budget is fixed.
    await press('cw_period_name')
    expect([shown.dialogs, inReach('确定预算'), valueShown('cw_budget_name')]).toEqual([
      [],
      undefined,
      '浙江省区',
    ])
  })

  test('is stored once it is confirmed, so that the page can be left', async () => {
    await begin('qelkshdsq')
    await saveNew(filing)
    // The budget is chosen after the last save, so confirming has to store it; otherwise leaving
    // would meet unsaved changes.
    await fill(budget)
    await fix()
    await reply('保存成功！')
    await goBack()
    expect(stack).toEqual([])
  })

  test.each<ResponseMode>(['answer', 'lose'])(
    'is confirmed only once when the response is lost (follow-up query: %s)',
    async (listMode) => {
      const it = await begin('qelkshdsq')
      await saveNew({ ...filing, ...budget })
      // The server confirms the budget, but the page doesn't hear of it and has to look it up. If
      // that query is lost too, the user confirms again, which must not create a second
      // application.
      it.setResponse('function/procedure', 'loseAnswer')
      it.setResponse('record/list', listMode)
      await fix()
      if (listMode === 'answer') expect(shown.toast).toBe('')
      await dismissAll()
      it.setResponse('record/list', 'answer')
      if (listMode === 'lose') await fix().then(dismissAll)
      expect(applications(it)).toHaveLength(1)
      expect(inReach('新增')).toBeDefined()
    },
  )

  test('is not reported as saved when an attempt with a lost response has confirmed another', async () => {
    const it = await begin('qelkshdsq')
    await saveNew({ ...filing, ...budget })
    it.setResponse('function/procedure', 'loseAnswer')
    it.setResponse('record/list', 'lose')
    await fix()
    it.setResponse('record/list', 'answer')
    // The first attempt took effect unnoticed. The second, for another month, must find it and
    // name the budget that really holds, not the one now on the screen.
    await fill({ ...budget, cw_period_name: month(1) })
    await fix()
    await reply(`预算此前已经确定为${month(0)} 浙江省区，不能再修改`)
    expect(applications(it)).toMatchObject([budget])
  })

  test('is confirmed with the matching names after another editor has changed it', async () => {
    const it = await begin('qelkshdsq')
    await saveNew({ ...filing, ...budget })
    const { tables } = it.backend
    const { cw_period_id } = tables.get('cw_period', 'period_name', month(1))
    const { cw_budget_id, budget_dep_name } = tables.get('getbudgetdepts', 'cw_period_id', cw_period_id!)
    // Another editor's change reaches only the stored ids. The names on the open page are then
    // outdated and must be replaced by those belonging to the ids before the budget is confirmed.
    Object.assign(tables.rows('oa_crm_active')[0]!, { cw_period_id, cw_budget_id })
    await save('savebtn')
    await fix()
    await reply('保存成功！')
    expect(applications(it)).toMatchObject([
      { cw_budget_id, cw_budget_name: budget_dep_name, cw_period_name: month(1) },
    ])
  })

  test('empties the subject of an open line when another budget turns out to be confirmed', async () => {
    const it = await begin('qelkshdsq')
    await saveNew({ ...filing, ...budget })
    await sendOn()
    await openAsHandler(it, path)
    it.setResponse('function/procedure', 'loseAnswer')
    it.setResponse('record/list', 'lose')
    // This confirms the first month without the page learning of it, so the line opened below is
    // filled in for a budget that turns out not to apply.
    await fix().then(dismissAll)
    for (const service of ['function/procedure', 'record/list']) it.setResponse(service, 'answer')

    await fill({ ...budget, cw_period_name: month(1) })
    await openTab('费用明细')
    expect(screenText()).toContain('确定预算后，才能填写费用明细')
    await press('新增')
    await fill({ km_name: '会议费', apply_je: '80' })
    await openTab('基本信息')
    await fix()
    await reply('预算此前已经确定')
    await openTab('费用明细')
    // The subject belonged to the other budget and is emptied together with its available amount,
    // while the typed 80 is kept.
    expect(['km_name', 'can_apply_je', 'apply_je'].map(valueShown)).toEqual(['', undefined, '80'])
  })

  test('takes fee lines in approval, while the other lines wait for a save', async () => {
    const it = await begin('qelkshdsq')
    await saveNew({ ...filing, ...budget })
    await fix()
    await reply('保存成功！')
    await sendOn()
    await openAsHandler(it, path)
    await addRow('费用明细', { km_name: '会议费', apply_je: '80' })
    await press('编辑')
    await fill({ km_name: '招待费' })
    await submitRow()
    // A refused edit leaves the line open, so it has to be cancelled before the line can be
    // deleted.
    await reply('余额不足保存失败')
    await press('取消')
    await press('删除')
    await reply('确认删除?', '是')
    expect(screenText()).toContain('没有明细')

    // Fee lines could be added at once, but here the handler's first save is what opens adding.
    await openTab('科室明细')
    expect(inReach('新增')).toBeUndefined()
    await save('savebtn')
    expect(inReach('新增')).toBeDefined()
  })
})

test('a department activity is deleted after its own confirmation', async () => {
  await begin('qelkshdsq', { flow_title: '' })
  await press('savebtn')
  await reply('请填写请示标题!')
  await saveNew(filing)
  await press('Delbtn')
  await reply('确认删除?', '是')
  await reply('删除成功！')
  expect(stack).toEqual([])
})

test('a fee of an academic event keeps the name of its subject after the month has closed', async () => {
  const it = await phone()
  await openNew(it, 'views/sales/AcademicEventsApply')
  await saveNew({ in_sp_caption: '一月活动', in_arch_name: '浙江档案室' })
  await addRow('费用明细', { cw_budget_dtl_id: '会议费' })
  await openTab('基本信息')
  await sendOn()
  // The subject was picked while its period was open. Closing all periods shows that its name does
  // not depend on those still on offer.
  for (const period of it.backend.tables.rows('cw_period')) period.period_status = 0
  await openAsHandler(it, 'views/sales/AcademicEventsApply')
  await openTab('费用明细')
  await expect.poll(screenText).toContain('会议费')
})

test('a lost answer leaves no budget out of the fee subjects of an academic event', async () => {
  const it = await phone()
  await openNew(it, 'views/sales/AcademicEventsApply')
  await saveNew({ in_sp_caption: '一月活动', in_arch_name: '浙江档案室' })
  const service = 'WebAPI/api/feeCommon/GetKMMX'
  // Only the first request fails: the handler switches the service back before it returns its 502,
  // so a repeated request succeeds.
  it.setResponse(service, () => {
    it.setResponse(service, 'answer')
    return Response.json({}, { status: 502 })
  })
  await openTab('费用明细')
  await press('新增')
  await press('cw_budget_dtl_id')
  // Each open period must offer its own subject, so a budget dropped after the failure would be
  // noticed here.
  const periods = it.backend.tables.rows('cw_period').filter(({ period_status }) => period_status === 1)
  for (const { period_name } of periods) expect(screenText()).toContain(`会议费（${period_name}）`)
})

test.each([
  ['活动明细', { active_start: '2027-01-09 14:30', active_end: '2027-01-09 16:00' }, '开始时间不能为空！'],
  ['费用明细', { cw_budget_dtl_id: '会议费' }, '科目名称不能为空！'],
])('a line of an academic event under %s is checked, saved and deleted', async (tab, line, required) => {
  const it = await phone()
  await openNew(it, 'views/sales/AcademicEventsApply')
  await press('nextbtn')
  await reply('请保存数据！')
  await saveNew({ in_sp_caption: '一月活动', in_arch_name: '浙江档案室' })
  await openTab(tab)
  await press('新增')
  await submitRow()
  await reply(required)
  await fill(line)
  await submitRow()
  // Reads both line tables together, so the same count serves either tab and would reveal a line
  // saved twice.
  const lines = () => ['oa_crm_active_dtl', 'oa_xshd_dtl1'].flatMap((table) => it.backend.tables.rows(table))
  expect(lines()).toHaveLength(1)
  await press('删除')
  expect(lines()).toEqual([])
})
