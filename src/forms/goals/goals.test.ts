/*
 * Follows goal sheets and their assessments through saving, scoring and approval on a simulated
 * phone. The tests act through the screen and then compare it with the backend's tables, which
 * shows whether a change was stored or merely displayed. Several run for both views and views_wf2,
 * whose lists differ in how they treat rates and merged groups.
 */
import { expect, test } from 'vitest'
import {
  editRow,
  fill,
  inReach,
  openAsHandler,
  openNew,
  openTab,
  press,
  reply,
  saveNew,
  screenText,
  visibleElements,
  sendOn,
  takeStep,
  valueShown,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

/**
 * Gives the backend's own row, so tests can prepare data by assigning to it as well as check what
 * was saved.
 */
const goalNamed = (it: Phone, name: string) => it.backend.tables.get('oa_hr_mbzl_dtl', 'kh_item_name', name)
/**
 * Takes the first visible card containing the name. The list must be open, or the result is
 * undefined despite the assertion.
 */
const cardOf = (name: string) => visibleElements('article').find((card) => card.textContent?.includes(name))!

/**
 * The given callback runs before the page opens, so the rows it changes are loaded in their
 * changed state. It ends with a saved sheet and the results tab open.
 */
async function startAssessment(set: string, given?: (it: Phone) => void) {
  const it = await phone()
  given?.(it)
  await openNew(it, `${set}/qelmbpg/Apply`)
  await saveNew({ period_name: '季度' })
  await openTab('目标评估')
  return it
}

/** Whether the header, the rows and the attachments can be changed. */
async function editableParts(rows: string) {
  // Each control is looked for while its own tab is open. A result of [false, true, true] means a
  // fixed header with editable rows and attachments.
  await openTab('基本信息')
  const header = !!inReach('saveinfobtn')
  await openTab(rows)
  const hasEditor = !!inReach('编辑')
  await openTab('附件')
  return [header, hasEditor, !!inReach('imageuploader')]
}

test('after a duplicate another period can be chosen; the header of a stored sheet is read-only', async () => {
  const it = await phone()
  await openNew(it, 'views/qelmbzd/Apply')
  await press('saveinfobtn')
  await reply('请选择计划周期！')
  await fill({ period_name: '季度' })
  await press('saveinfobtn')
  await reply('请选择考核人！')
  await fill({ kh_man: '王建国' })
  await press('saveinfobtn')
  await reply('此数据已存在,请到我发起的界面查询')
  // The duplicate is found before a flow is started, so no request may have gone out.
  expect(it.bodies('flow/start')).toEqual([])

  await saveNew({ period_name: '半年度', dep_station_name: '宁波销售代表' })
  expect(valueShown('dep_station_name')).toBe('宁波销售代表')
  expect(await editableParts('绩效目标')).toEqual([false, true, true])
  // Reopening the draft by its key must give the same rights as right after saving.
  const draft = it.backend.flows.views.instances.at(-1)!
  it.open('views/qelmbzd/Apply', { flow_instanceid: draft.instanceid })
  expect(await editableParts('绩效目标')).toEqual([false, true, true])
  await sendOn('王建国')
  const request = await openAsHandler(it, 'views/qelmbzd/Apply')
  expect(request.flow_title).toBe(`陈晓雯目标制定评估(${valueShown('period_name')})`)
  expect(valueShown('dep_station_name')).toBe('宁波销售代表')
  expect(await editableParts('绩效目标')).toEqual([false, false, false])
})

test('a sheet whose first save was lost keeps its header open until the latest changes are stored', async () => {
  const it = await phone()
  await openNew(it, 'views/qelmbzd/Apply')
  await fill({ period_name: '半年度', kh_man: '王建国' })
  // The start request loses its answer and the lookup of own flows fails too, so the page cannot
  // confirm what was stored.
  it.setResponse('flow/start', 'loseAnswer')
  it.setResponse('flow/own', 'lose')
  await press('saveinfobtn')
  await fill({ kh_man: '周敏' })
  it.setResponse('flow/own', 'answer')
  // Refuses just the header update. Other procedures succeed with out_is 0, so the second save
  // gets as far as that update.
  it.setResponse('function/procedure', ({ body }) =>
    (body as { FuncName: string }).FuncName === 'pro_oa_hr_mbzl_update'
      ? Response.json({ isSucceed: false, errorMsg: '服务器拒绝' })
      : Response.json({ isSucceed: true, executedModel: '{"out_is":0}' }),
  )
  await press('saveinfobtn')
  await reply('保存主单数据失败,服务器拒绝')
  it.setResponse('function/procedure', 'answer')
  await saveNew({})
  // The second choice must have replaced 王建国, the name sent with the first save.
  expect(it.backend.tables.rows('oa_hr_mbzl_2022').at(-1)).toMatchObject({ kh_man: '周敏' })
  expect(inReach('saveinfobtn')).toBeUndefined()
})

test.each(['views', 'views_wf2'])(
  'an assessment goes to the superior, who scores it in their own name, and back to its end, in %s',
  async (set) => {
    const path = `${set}/qelmbpg/Apply`
    const it = await startAssessment(set)
    await editRow('目标评估', '培训课时', { cur_fact_jg: '9课时', wcl: '57', item_df: '5' })
    await sendOn('王建国')

    await openAsHandler(it, path, 'qelmbpg/Apply')
    expect(await editableParts('目标评估')).toEqual([false, false, false])
    const request = await openAsHandler(it, path)
    expect(request.flow_title).toBe(`陈晓雯目标责任书评估(${valueShown('period_name')})`)
    expect(await editableParts('目标评估')).toEqual([false, true, false])
    await editRow('目标评估', '培训课时', { item_df: '5.7' })
    // The score carries the superior's name, not the applicant's, and the rate of 57 entered
    // before is kept.
    expect(goalNamed(it, '培训课时')).toMatchObject({ wcl: 57, item_df: 5.7, sys_makeman: '王建国' })
    await openTab('基本信息')
    // The total arrives by a separate request after the row is saved, so it has to be awaited.
    await expect.poll(() => valueShown('sum_fs')).toBe('5.7')
    await sendOn('陈晓雯')

    await openAsHandler(it, path)
    await takeStep('overbtn')
    expect(request.status).toBe('结束')
    it.open(`${set}/qelmbpg/Examine`, { flow_instanceid: request.instanceid })
    expect(await editableParts('目标评估')).toEqual([false, false, false])
  },
)

test.each(['views', 'views_wf2'])('the post and the total are those that are stored, in %s', async (set) => {
  const it = await phone()
  await openNew(it, `${set}/qelmbpg/Apply`)
  await saveNew({ period_name: '季度', dep_station_name: '宁波销售代表' })
  // The stored post is shown in place of the one picked.
  expect(valueShown('dep_station_name')).toBe('杭州销售代表')
  await editRow('目标评估', '培训课时', { item_df: '5' })
  // With this request lost the total cannot be reloaded. It stays at 5 after a score of 6, which
  // shows that the page does not add up scores itself.
  it.setResponse('record/single', 'lose')
  await editRow('目标评估', '培训课时', { item_df: '6' })
  await openTab('基本信息')
  expect(valueShown('sum_fs')).toBe('5')
})

test('a sheet is assessed once, whatever post is picked', async () => {
  const it = await startAssessment('views')
  // Empties the page stack so that the second sheet does not open on top of the first.
  stack.splice(0)
  await openNew(it, 'views/qelmbpg/Apply')
  await fill({ period_name: '季度', dep_station_name: '宁波销售代表' })
  await press('saveinfobtn')
  await reply('此数据已存在,请到我发起的界面查询')
})

test('views lists rates in percent, marks no merged groups, and keeps finance goals read-only', async () => {
  await startAssessment('views', (it) => Object.assign(goalNamed(it, '回款率'), { wcl: 85 }))
  expect(cardOf('回款率').innerText).toMatch(/完成率\(%\)\s+85\b/)
  expect(screenText()).not.toContain('自动计算')
  cardOf('回款率').querySelector<HTMLElement>('.editbtn')!.click()
  await reply('财务指标不能编辑，请选择其他项。')
  // No row editor may have opened behind the message.
  expect(visibleElements('[data-rows]')).toEqual([])
})

test('views_wf2 marks flagged goals and merged groups, which its server scores', async () => {
  // The rate is stored with its signs to show that they are removed for editing: ※45% must be
  // saved as 45.
  const it = await startAssessment('views_wf2', (it) =>
    Object.assign(goalNamed(it, '回款率'), { wcl: '※45%', df_flag: 1 }),
  )
  const colorOf = (name: string) => getComputedStyle(cardOf(name).querySelector('h3')!).color
  expect(colorOf('回款率')).toBe('rgb(255, 0, 0)')
  expect(colorOf('培训课时')).not.toBe('rgb(255, 0, 0)')
  await editRow('目标评估', '回款率', { item_df: '9' })
  expect(goalNamed(it, '回款率')).toMatchObject({ wcl: 45, item_df: 9 })

  // A merged row without a weight shows a slash for it and has neither rate nor score.
  expect(cardOf('客户拜访完成率').innerText).toMatch(/2 项合并\(自动计算\)[^]*权重\s+\//)
  expect(cardOf('客户拜访完成率').innerText).not.toMatch(/完成率\(%\)|得分/)
  await editRow('目标评估', '新开发终端数', { wcl: '75' })
  // Just the rate is typed; the average and the score come back with the reloaded list, hence the
  // polling.
  await expect.poll(screenText).toContain('完成率(%) 75 平均完成率 75 得分 22.5')
})
