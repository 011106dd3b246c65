/*
 * Plays the goods forms on a simulated phone, from filling in and saving to reopening as the
 * handler, and checks the rules that their definitions declare. A test reads the outcome from the
 * dialogs, from the buttons within reach or from the backend's tables. The helpers build on each
 * other: `openForm` starts the phone, `saved` also stores a request, and `backWithApplicant` opens
 * that request again in approval.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  fill,
  inReach,
  openAsHandler,
  openNew,
  openTab,
  photo,
  press,
  reply,
  save,
  saveNew,
  screenText,
  sendOn,
  submitRow,
  valueShown,
  visibleElements,
  type Values,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/**
 * The archive room is mandatory in forms with `headerChecks`; a save without it is answered with
 * `请选择档案室!`.
 */
const filing = { flow_archname: '浙江档案室', flow_title: '元旦活动' }
const requisition = { sh_address: '武林路88号', shr: '孙立', use_memo: '陈列' }
const purchase = { fee_item: '办公费', dh_date: '2027-01-15', cg_memo: '库存用完' }
const delivery = { fhdw: '杭州仓', fhdz: '武林路', shr: '孙立', lxfs: '微信' }
/**
 * Covers just the five fields of `itemChecks`, so it completes a line in `views_wf2`, but not in
 * `views`, where a line must also say who pays.
 */
const item = { wp_mc: '打印纸', wp_gg: 'A4', cg_num: '10', cg_dj: '22.5', cp_je: '200' }

async function openForm(path: string) {
  const it = await phone()
  await openNew(it, path)
  return it
}

/**
 * An empty array means that the field shows no visible error.
 */
const marksOf = (name: string) =>
  visibleElements(`[data-field=${name}] [role=alert]`).map((mark) => mark.innerText)

async function saved(path: string, values: Values) {
  const it = await openForm(path)
  await saveNew(values)
  return it
}

// The last column holds the start and end that remain. The period runs from 2 to 8 January; moving
// the start to the 9th costs `qelxchdqysq` its end date, while `qelxchdhx` empties the start that
// was just entered.
test.each([
  ['qelxchdqysq', 'active_time', '2027-01-09', ['2027-01-09', '']],
  ['qelxchdqysq', 'end_time', '2027-01-01', ['2027-01-02', '']],
  ['qelxchdhx', 'active_time', '2027-01-09', ['', '2027-01-08']],
])('%s empties one day when %s reverses the period', async (folder, field, day, left) => {
  await openForm(`views/${folder}/Apply`)
  await fill({ active_time: '2027-01-02', end_time: '2027-01-08' })
  await fill({ [field]: day })
  await reply('结束日期不能小于开始日期！')
  expect([valueShown('active_time'), valueShown('end_time')]).toEqual(left)
})

test.each([
  ['qelxchdqysq', 'oa_xchd_qy'],
  ['qelxchdhx', 'oa_xchd_hx'],
])('a date that %s has refused stays marked, and holds up no save', async (folder, table) => {
  const it = await openForm(`views/${folder}/Apply`)
  await fill({ active_time: '2027-01-02', end_time: '2027-01-01' })
  await reply('结束日期不能小于开始日期！')
  // This save is stopped by the form's own check, the next one by the server. The mark has to
  // outlast both.
  await press('saveinfobtn')
  await reply('请选择档案室!')
  it.setResponse('flow/start', 'refuse')
  await fill({ ...filing, zdmc: '仁和药店' })
  await press('saveinfobtn')
  await reply('服务器拒绝')
  expect(marksOf('end_time')).toEqual(['结束日期不能小于开始日期！'])
  // With the server accepting again, the save goes through although `end_time` is still marked.
  it.setResponse('flow/start', 'answer')
  await save()
  expect(marksOf('end_time')).toEqual([])
  // The refused day was emptied at once, so it never reaches the table.
  expect(it.backend.tables.rows(table)[0]).toMatchObject({ active_time: '2027-01-02', end_time: '' })
})

test("a signing's approver reads a flag that was never chosen as no, and can't change the targets", async () => {
  const it = await openForm('views/qelxchdqysq/Apply')
  // Blank, because the request has no `buzPKID` yet; the same unset value reads 否 after the save.
  expect(valueShown('is_stj')).toBe('')
  await saveNew({ ...filing, zdmc: '仁和药店' })
  await addRow('产品目标', { cp_name: '复方丹参片' })
  await sendOn()
  await openAsHandler(it, 'views/qelxchdqysq/Apply')
  expect(valueShown('is_stj')).toBe('否')
  await openTab('产品目标')
  expect(screenText()).toContain('复方丹参片')
  // The row is still shown, so the buttons are missing because of the lock and not because the
  // list is empty.
  expect([inReach('addxsjgwg'), inReach('编辑')]).toEqual([undefined, undefined])
  await photo()
})

/** Opens a saved request again, in approval and with its applicant as the first and the last handler. */
async function backWithApplicant(folder: string, values: Values) {
  const it = await saved(`views/${folder}/Apply`, values)
  const flowIdeas = ['陈晓雯', '王建国', '陈晓雯'].map((name) => ({ approver_employee_name: name }))
  const executedModel = { flow_status_name: '审批中', creator_employee_name: '陈晓雯', flowIdeas }
  // Has to be in place before the request is opened, so that the form meets the approval state and
  // these three handlers.
  it.setResponse('flow/info', () => Response.json({ isSucceed: true, executedModel }))
  await openAsHandler(it, `views/${folder}/Apply`, `${folder}/Apply`)
}

// These forms declare `files: 'never'` in their lock, which keeps attachments open while the lines
// are closed.
test.each([
  ['qelxchdqysq', '产品目标'],
  ['qelxfzqy', '产品目标'],
  ['qelxchdhx', '核销明细'],
])('%s that came back locks its lines but still takes attachments', async (folder, tab) => {
  await backWithApplicant(folder, { ...filing, zdmc: '仁和药店' })
  await openTab(tab)
  expect(inReach('addxsjgwg')).toBeUndefined()
  await openTab('附件')
  expect(inReach('imageuploader')).toBeDefined()
})

// The form's `untilSaved` lock is at work here: the lines open after a save, even though the
// request was stored before.
test('a save unlocks the lines of a gift requisition that came back', async () => {
  await backWithApplicant('qelvwzyly', { medic: '150ml' })
  await openTab('领用明细')
  expect(inReach('新增')).toBeUndefined()
  await openTab('基本信息')
  await save()
  await addRow('领用明细', { lsmc: '百姓缘' })
})

test('the list of products opens on the preset one, though it has another name there', async () => {
  const it = await saved('views/qelxchdcply/Apply', { ...filing, ...delivery })
  // Key 381 is second in the list and its name differs from the preset's, so a search by name
  // would not find it.
  const executedModel = [
    { cp_id: 7, cp_jc: '复方丹参片' },
    { cp_id: 381, cp_jc: '岚竹合剂' },
  ]
  it.setResponse('function/salesdata', () => Response.json({ isSucceed: true, executedModel }))
  await openTab('领用明细')
  await press('新增')
  await press('cppicker')
  // Positions count from 0, so 1 is the product with key 381.
  expect(shown.dialogs).toMatchObject([{ kind: 'choice', current: 1 }])
})

// Each step holds the message that a submit must bring and the values that cure it, so the next
// submit runs into the following check. The last step fills in nothing, because the test ends on
// its message.
test.each<[string, Values, string, [string, Values][]]>([
  [
    'qelthsqb',
    { ...filing, zdmc: '仁和药店' },
    '退货明细',
    [
      ['产品规格不能为空，请选择!', { cp_name: '复方丹参片' }],
      ['效期不能为空，请选择!', { xq: '2027-03-14' }],
      ['批号不能为空，请选择!', { ph: '260315' }],
      ['数量不能为空，请选择!', {}],
    ],
  ],
  [
    'qelxchdcply',
    { ...filing, ...delivery },
    '领用明细',
    [
      ['领用盒数不能为空，请录入!', { ly_num: '5' }],
      ['门店数量不能为空，请录入!', { mdsl: '2' }],
      ['连锁名称不能为空，请录入!', {}],
    ],
  ],
  [
    'qeldzyhpqg',
    purchase,
    '请购明细',
    [
      ['物品名称不能为空', item],
      ['费用部门不能为空', {}],
    ],
  ],
])('a line of %s is checked in its order', async (folder, record, tab, steps) => {
  const it = await saved(`views/${folder}/Apply`, record)
  await openTab(tab)
  await press('新增')
  for (const [message, values] of steps) {
    // The row is submitted before the step's values are entered, since the message is about what
    // is still missing.
    await submitRow()
    await reply(message)
    await fill(values)
  }
  // The line is still incomplete after the last step, and none of the refused attempts may have
  // reached the server.
  expect(it.bodies('record/add')).toEqual([])
})

test('a purchase needs a line to be submitted; in views_wf2 its item is enough, and it has no related flows', async () => {
  await saved('views_wf2/qeldzyhpqg/Apply', purchase)
  await press('nextbtn')
  await reply('请填写请购明细！')
  // Only the `views` pages replace the form's lists with ones that include the related flows.
  expect(screenText()).not.toContain('相关流程')
  await addRow('请购明细', item)
  await sendOn()
})

test('an approver gives no more boxes than were applied for', async () => {
  const it = await saved('views/qelvwzyly/Apply', { medic: '150ml' })
  await addRow('领用明细', { lsmc: '百姓缘', sqhs: '9' })
  await sendOn()
  await openAsHandler(it, 'views/qelvwzyly/Apply')
  await openTab('领用明细')
  await press('编辑')
  await fill({ sphs: '10' })
  await submitRow()
  await reply('审批盒数不能大于申请盒数！')
  // The limit itself is accepted: 9 of 9 boxes.
  await fill({ sphs: '9' })
  await submitRow()
  expect(it.backend.tables.rows('oa_vwzyly_dtl')).toMatchObject([{ sqhs: '9', sphs: '9' }])
})

test('a goods requisition in approval is distributed without being forwarded', async () => {
  const it = await saved('views/qelwply/Apply', { ...filing, ...requisition })
  await sendOn()
  await openAsHandler(it, 'views/qelwply/Apply')
  await press('Disbtn')
  // The button must lead to the page that only distributes, as the form's `distributes: 'only'`
  // asks.
  expect(stack.at(-1)?.path).toMatch(/onlyforff$/)
})

test('a legacy goods requisition needs a line, also once its approver has deleted the last', async () => {
  const it = await openForm('views/wply/Apply')
  // The missing line is reported even before the request has been stored.
  await press('nextbtn')
  await reply('请填写领用明细！')
  await saveNew({ in_sp_caption: '展架', ...requisition })
  await addRow('领用明细', { wp_mc: '展架' })
  await sendOn()
  await openAsHandler(it, 'views/wply/Apply')
  await openTab('领用明细')
  await press('删除')
  // The approver gets a different message from the applicant's, so the two checks are told apart
  // by their wording.
  await press('nextbtn')
  await reply('请填写领用物品明细！')
  // The deletion was stored at once and stays in force, although the request could not be passed
  // on.
  expect(it.backend.tables.rows('oa_wp_ly_dtl')).toEqual([])
})
