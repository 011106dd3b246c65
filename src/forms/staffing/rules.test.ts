/*
 * Checks the rules of the staffing forms from the user's side: which fields are required and in
 * which order, who may edit a request at which stage, and how stored values are shown and sent
 * back. Most tests follow a request along its path: save it, send it on, open it as the person
 * whose turn it is, and sometimes return it. Several write straight into the backend's rows to set
 * up values that the page itself would not produce. Such a write has to come before the page that
 * reads it is opened.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  fill,
  inReach,
  openAsHandler,
  openNew,
  openTab,
  picked,
  press,
  settled,
  submitRow,
  reply,
  save,
  saveNew,
  screenText,
  sendOn,
  takeStep,
  valueShown,
  type Values,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { formatDate, today } from '../../core/utils/dates'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/** The expected validation errors in order, each with the values that fix it. */
type ExpectedErrors = [message: string, fix: Values][]

/**
 * Works because a save reports the first failing check alone. Every round presses the button,
 * answers the one expected message and enters the values that satisfy it, so the next round meets
 * the next check. The final save shows that no further check is left; with an empty list it is the
 * whole test.
 */
async function expectErrorsOnSave(validationErrors: ExpectedErrors, button = 'saveinfobtn') {
  for (const [message, fix] of validationErrors) {
    await press(button)
    await reply(message)
    await fill(fix)
  }
  await save(button)
}

/**
 * Hands out the backend's own row, not a snapshot. Tests write to it to prepare a state, and a row
 * fetched once also shows the effect of later saves. The table must not be empty, since the `!`
 * merely silences the compiler.
 */
const newestRow = (it: Phone, table: string) => it.backend.tables.rows(table).at(-1)!

const header = { flow_archname: '人事档案室', flow_title: '人事申请' }
const filing: ExpectedErrors = [
  ['请选择档案室!', { flow_archname: '人事档案室' }],
  ['请填写请示标题!', { flow_title: '人事申请' }],
]
const offender = { wjrxm: picked('吴俊杰', { in_employee_name: '吴' }) }
/**
 * Also serves as a complete set of valid values in the last test. 不通过 is stored as '0' and the
 * score is '0', so a zero must count as filled in.
 */
const interview: ExpectedErrors = [
  ['请选择面试人员!', { employee_name: '徐志远' }],
  ['请选择面试时间!', { Interview_date: '2026-12-21' }],
  ['请填写面试内容!', { Interview_memo: '销售经历' }],
  ['请填写被面试人员反馈意见!', { employee_idea: '无' }],
  ['请选择面试结果!', { Interview_jg: '不通过' }],
  ['请填写面试成绩!', { Interview_score: '0' }],
  ['请选择既往经验!', { work_exper: '无' }],
]

// The third column names the save button where it is not the usual one. A missing example can be
// settled in two ways: 客户第一 keeps its X and gets an example, while 奋斗 changes from Z to Y and then
// needs none.
test.each<[string, ExpectedErrors, string?]>([
  ['qelygsq/Apply', filing.slice(1)],
  ['qelygwj/Apply', [...filing, ['请选择人员姓名!', offender]]],
  ['qelbztzsq/Apply', [...filing, ['请选择增编岗位!', { ryxm: '吴俊杰' }]]],
  [
    'qeljzg/Apply',
    [
      ...filing,
      ['考核人不能为空，请填写!', { kh_man: '王建国' }],
      ['客户第一价值观自评不能为空，请填写!', { kh_jzg: 'X' }],
      ['客户第一价值观自评事例不能为空，请填写!', { kh_jzg_memo: '连夜送药' }],
      ['奋斗价值观自评不能为空，请填写!', { fd_jzg: 'Z' }],
      ['奋斗价值观自评事例不能为空，请填写!', { fd_jzg: 'Y' }],
      ['诚信价值观自评不能为空，请填写!', { cx_jzg: 'Z' }],
      ['诚信价值观自评事例不能为空，请填写!', { cx_jzg_memo: '漏报一次' }],
    ],
  ],
  ['ygsq/Apply', []],
  ['mspg/Apply', interview],
  [
    'hr/lysqApply',
    [
      ['档案室不能为空！', { in_arch_name: '人事档案室' }],
      ['请示标题不能为空！', { in_sp_caption: '录用' }],
      ['请选择面试评估人员!', { mspg: '林晓彤' }],
      ['请选择录用岗位!', { lygw: '吴俊杰' }],
      ['请填写取证结果!', { qz_jg: '属实' }],
      ['请填写健康情况!', { health_status: '良好' }],
    ],
    'savebaseinfobtn',
  ],
])('%s reports exactly its required fields, in order', async (page, validationErrors, button) => {
  const it = await phone()
  await openNew(it, `views/${page}`)
  // Empties the title, so that its check has something to report.
  if (page.startsWith('qel')) await fill({ flow_title: '' })
  await expectErrorsOnSave(validationErrors, button)
  expect(inReach('nextbtn')).toBeDefined()
})

/**
 * With Y for all three values no example is required, so one save is enough.
 */
const middling = { ...header, period_name: '季度', kh_man: '王建国', kh_jzg: 'Y', fd_jzg: 'Y', cx_jzg: 'Y' }

test('a superior rates the values with examples, under the name of the applicant', async () => {
  const it = await phone()
  await openNew(it, 'views/qeljzg/Apply')
  expect(inReach('khsplxpicker')).toBeUndefined()
  await saveNew(middling)
  await sendOn()
  // Puts a lower-case grade into the row. The superior is therefore not asked for this grade, but
  // still for its example, and the save must leave the letter as it is.
  newestRow(it, 'oa_hr_jzg').cx_jzg_sp = 'z'
  await openAsHandler(it, 'views/qeljzg/Apply')
  // Marks where the superior's own requests begin, leaving out those for saving, sending and
  // opening.
  const from = it.sent.length
  await expectErrorsOnSave([
    ['客户第一价值观上级评定不能为空，请填写!', { kh_jzg_sp: 'X', period_name: '年度' }],
    ['客户第一价值观具体事例不能为空，请填写!', { kh_jzg_sp_memo: '客户表扬' }],
    ['奋斗价值观上级评定不能为空，请填写!', { fd_jzg_sp: 'Z' }],
    ['奋斗价值观上级评定具体事例不能为空，请填写!', { fd_sp_memo: '常常迟到' }],
    ['诚信价值观上级评定具体事例不能为空，请填写!', { cx_jzg_sp_memo: '漏报' }],
  ])
  // Requests without a FuncName drop out of the list. What remains is the period look-up and one
  // save: the approver page does not ask for duplicates, and the attempts that failed a check sent
  // no save.
  expect(it.sent.slice(from).flatMap(({ body }) => Object(body).FuncName ?? [])).toEqual([
    'getcurmbzlperiodinfo',
    'pro_oa_hr_jzg_edit',
  ])
  // The superior did the saving, yet the record still bears the applicant's name. The period type
  // followed from the newly picked period.
  expect(newestRow(it, 'oa_hr_jzg')).toMatchObject({
    employee_name: '陈晓雯',
    plan_lx: '年度',
    kh_jzg: 'Y',
    kh_jzg_sp: 'X',
    kh_jzg_sp_memo: '客户表扬',
    fd_jzg_sp: 'Z',
    fd_sp_memo: '常常迟到',
    cx_jzg_sp: 'z',
    cx_jzg_sp_memo: '漏报',
  })
})

// The first key of the last column doubles as the field that is pressed to test the lock, so it
// must be one that opens something when it is editable.
test.each([
  ['qeljzg', middling, { kh_jzg: 'X', kh_jzg_memo: '连夜送药' }],
  ['qelbztzsq', { ...header, ryxm: '吴俊杰' }, { add_stationname: '冯雪梅' }],
])(
  'on the approver page of %s only the applicant can correct a returned request',
  async (folder, values, corrected) => {
    const it = await phone()
    const path = `views/${folder}/Apply`
    // A locked field opens neither a picker page nor a dialog: one page stays on the stack and no
    // dialog is shown.
    async function expectLocked() {
      await press(Object.keys(corrected)[0]!)
      expect([stack.length, shown.dialogs]).toEqual([1, []])
    }
    await openNew(it, path)
    await saveNew(values)
    await sendOn()
    const { instanceid } = await openAsHandler(it, path)
    await expectLocked()
    await takeStep('backbtn', { person: '' })
    // Opened by its instance id alone, without a to-do entry, the returned request stays on the
    // approver page, because correctOnStartPage stops when flow_todolistid is absent. The fields
    // have to be locked there.
    it.open(`views/${folder}/Examine`, { flow_instanceid: instanceid })
    await expectLocked()

    // This time the to-do entry names the approver page, and the hook leads the applicant to the
    // start page, where the correction can be saved.
    await openAsHandler(it, path, `${folder}/Examine`)
    await saveNew(corrected)
    await sendOn()
    await openAsHandler(it, path)
    for (const [name, text] of Object.entries(corrected)) expect(valueShown(name)).toContain(text)
  },
)

test('the approver page leads to the start page only for a returned request, and only while it is open', async () => {
  const it = await phone()
  const path = 'views/qelbztzsq/Apply'
  await openNew(it, path)
  await saveNew({ ...header, ryxm: '吴俊杰' })
  await sendOn()
  // The applicant can also be an approver of their own request.
  const sent = it.backend.flows.views.instances.at(-1)!
  // Makes the applicant the current approver. The request has not been returned, so being its
  // applicant must not be enough to leave the approver page.
  sent.current.tasks[0]!.person = sent.creator
  await openAsHandler(it, path)
  expect(stack).toMatchObject([{ path: 'views/qelbztzsq/Examine' }])
  await takeStep('backbtn', { person: '' })

  const loads = it.bodies('flow/info').length
  // Answers are held back before the page opens, so that it can be closed while flow/info is still
  // under way. When the answer then arrives, the hook must not open the start page for a page that
  // is gone.
  const respond = it.hold()
  const page = it.open('views/qelbztzsq/Examine', toDoExtras(it.backend, sent))
  await expect.poll(() => it.bodies('flow/info').length).toBeGreaterThan(loads)
  page.close()
  respond()
  await settled()
  expect(stack).toEqual([])
})

test('a post assesses its values once for a period', async () => {
  const it = await phone()
  await openNew(it, 'views/qeljzg/Apply')
  await saveNew(middling)
  stack.splice(0)
  await openNew(it, 'views/qeljzg/Apply')
  await fill(middling)
  await press('saveinfobtn')
  await reply('此数据已存在,请到我发起的界面查询')
  // One start in all: the second assessment for the same period was stopped before it became a
  // request.
  expect(it.bodies('flow/start')).toHaveLength(1)
})

test('an adjustment keeps its three posts apart, and a saved request shows the fields of its type', async () => {
  const it = await phone()
  await openNew(it, 'views/qelbztzsq/Apply')
  await saveNew({
    ...header,
    lx: '调整编制',
    change_stationname: '吴俊杰',
    changed_stationname: '冯雪梅',
    changed_stationname_next: '杨帆',
  })
  const request = newestRow(it, 'oa_hr_authorizedchange')
  // Every post brings its own department, so a mix-up of the similar column names would show here.
  // The post for an increase was never picked and stays empty.
  expect(request).toMatchObject({
    lx_id: '2',
    change_depname: '浙江省区',
    changed_depname: '江苏省区',
    changed_depname_next: '财务部',
    changed_stationname_next: '财务部 会计(杨帆)',
    add_stationid: '',
  })
  await sendOn()
  // Type 1 counts as an increase whether it is a number or text. An empty type becomes 0, and
  // since the request is already stored it is read as an adjustment; a new one would default to an
  // increase.
  for (const [lx_id, isIncrease] of [
    [1, true],
    ['1', true],
    [2, false],
    ['', false],
  ] as const) {
    request.lx_id = lx_id
    await openAsHandler(it, 'views/qelbztzsq/Apply')
    expect([!!inReach('add_reason'), !!valueShown('changed_stationname')]).toEqual([isIncrease, !isIncrease])
  }
  // Posts are read-only for an approver, so no picker page may join the stack.
  await press('changed_stationname')
  expect(stack).toHaveLength(1)
})

test('a choice of the type leaves the fields of both types as they are', async () => {
  const it = await phone()
  await openNew(it, 'views/qelbztzsq/Apply')
  await saveNew({ ...header, add_stationname: '吴俊杰', add_reason: '门店增多' })
  const request = newestRow(it, 'oa_hr_authorizedchange')
  // Switches the type and back with a save each time. Afterwards the row must hold the posts of
  // both types, since the choice sets lx_id and clears nothing else.
  await saveNew({ lx: '调整编制', changed_stationname: '冯雪梅' })
  await saveNew({ lx: '增加编制' })
  expect(request).toMatchObject({
    lx_id: '1',
    add_depname: '浙江省区',
    add_reason: '门店增多',
    changed_depname: '江苏省区',
  })
})

test('a type without its post can be given up when the request is withdrawn', async () => {
  const it = await phone()
  await openNew(it, 'views/qelbztzsq/Apply')
  await saveNew({ ...header, add_stationname: '吴俊杰', add_reason: '门店增多' })
  await sendOn()
  const request = newestRow(it, 'oa_hr_authorizedchange')
  it.open('views/qelbztzsq/Apply', toDoExtras(it.backend, it.backend.flows.views.instances.at(-1)!))
  await settled()
  // Both changes stay unsaved, and the new type lacks its required post. Withdrawing runs into
  // that check, and giving up the changes must still let it finish, with the stored row as it was
  // before.
  await fill({ add_reason: '新开门店', lx: '调整编制' })
  await takeStep('gothis', { says: '请选择转入岗位!' })
  await reply('修改没有保存', '放弃修改')
  await reply('办理成功！')
  expect(request).toMatchObject({ lx_id: '1', add_depname: '浙江省区', add_reason: '门店增多' })
})

test.each(['Examine', 'Examinehr'])(
  'on %s an approver enters findings, keeps unexpected flag values and cannot add photos',
  async (page) => {
    const it = await phone()
    await openNew(it, 'views/qelygwj/Apply')
    expect(valueShown('hsqk')).toBeUndefined()
    await saveNew({ ...header, ...offender })
    await sendOn()
    // Gives the flags values of mixed kinds. A text '1' is shown as ticked, while 2 and null are
    // shown as not ticked.
    const report = Object.assign(newestRow(it, 'oa_hr_ygwj'), { ktjg: '1', smjg: 2, jcht: null, pcj: 2 })
    await openAsHandler(it, 'views/qelygwj/Apply', `qelygwj/${page}`)
    expect(['ktjg', 'smjg', 'jcht'].map(valueShown)).toEqual(['1', '0', '0'])
    await saveNew({ hsqk: '情况属实', pcj: '1' })
    // Saving must not tidy up flags that nobody touched: smjg stays 2 and jcht stays null,
    // although both are shown as '0'. Only pcj was set, and it changes from 2 to 1.
    expect(report).toMatchObject({ hsqk: '情况属实', ktjg: '1', smjg: 2, jcht: null, pcj: 1 })
    await openTab('附件')
    expect(inReach('imageuploader')).toBeUndefined()

    // The findings are not for whoever reported the offence, even if the to-do list opens this page.
    await takeStep('backbtn', { person: '' })
    // The returned request ends up on the start page, which has the description but omits the
    // findings.
    await openAsHandler(it, 'views/qelygwj/Apply', `qelygwj/${page}`)
    expect([valueShown('wjmemo'), valueShown('hsqk')]).toEqual([expect.any(String), undefined])
  },
)

test.each([
  ['qelygwj', offender],
  ['qelbztzsq', { ryxm: '吴俊杰' }],
])('the last countersigner of %s forwards a disagreement as a disagreement', async (folder, values) => {
  const it = await phone()
  const path = `views/${folder}/Apply`
  await openNew(it, path)
  await saveNew({ ...header, ...values })
  await sendOn()
  await openAsHandler(it, path)
  // The first approver passes the request to 周敏, who then opens it and disagrees. The disagreement
  // has to reach the following page as the text 'false'.
  await takeStep('nextbtn', { person: '周敏' })
  await openAsHandler(it, path)
  await press('HqNobtn')
  await reply('您确定不同意会签?', '是')
  expect(stack.at(-1)?.extras).toMatchObject({ magree: 'false' })
})

test('分发 of a running request for staff only distributes it', async () => {
  const it = await phone()
  await openNew(it, 'views/qelygsq/Apply')
  await saveNew(header)
  await sendOn()
  await openAsHandler(it, 'views/qelygsq/Apply')
  await press('Disbtn')
  expect(stack.at(-1)?.path).toBe('views/workflow/onlyforff')
})

test("the arrival date must be after the request's date, and a rejected date keeps the previous one", async () => {
  const it = await phone()
  const tomorrow = formatDate(new Date(Date.now() + 86_400_000), 'yyyy-MM-dd')
  await openNew(it, 'views/ygsq/Apply')
  await press('nextbtn')
  await reply('请先保证基本信息！')
  await save()
  await addRow('用工明细', {
    dg_date: tomorrow,
    // Runs after the valid date has been entered, so the rejected one has a previous value to fall
    // back to. Today itself is already too early.
    async tooEarly() {
      await fill({ dg_date: today() })
      await reply('期望到岗日期必须大于今天!')
    },
  })
  const { dg_date, oa_hr_yg_dtl_id } = newestRow(it, 'oa_hr_yg_dtl')
  expect(dg_date).toBe(tomorrow)
  await press('删除')
  expect(it.bodies('WebAPI/api/ygsq/DelDetail')).toEqual([{ oa_hr_yg_dtl_id }])
  expect(screenText()).not.toContain(tomorrow)
})

test('a vacancy that the server rejects by a message alone stays in the editor', async () => {
  const it = await phone()
  await openNew(it, 'views/ygsq/Apply')
  await save()
  await openTab('用工明细')
  await press('新增')
  await fill({ station_name: '湖州销售代表' })
  // Reports success and an error text at once. The text must count as a rejection, or the editor
  // would close and the entry would be lost. The answer is replaced after the header was saved, so
  // just the row is affected.
  it.setResponse('WebAPI/api/ygsq/SaveDetail', () =>
    Response.json({ isSucceed: true, errorMsgTxt: '超出编制', executedModel: {} }),
  )
  await submitRow()
  await reply('超出编制')
  expect(valueShown('station_name')).toBe('湖州销售代表')
})

test("an interview links to its candidate's file, is saved before submission, and can be picked for hiring", async () => {
  const it = await phone()
  await openNew(it, 'views/mspg/Apply')
  await press('jlck')
  await reply('请先选择面试人！')
  for (const [, values] of interview) await fill(values)
  await press('jlck')
  await expect.poll(screenText).toContain('浙江金华')
  stack.pop()
  await settled()
  // Nothing has been saved explicitly up to here. Sending on has to store the interview first,
  // since the workflow refers to it by its key.
  await sendOn()
  expect(it.backend.legacy.flows.instances.at(-1)?.buzpkid).toBe(newestRow(it, 'oa_hr_mspg').buzPKID)

  await openNew(it, 'views/hr/lysqApply')
  await fill({ mspg: picked('徐志远', { phone: '13900010002' }) })
  expect(valueShown('employee_name')).toBe('徐志远')
})
