/*
 * Drives the workflow step pages in a browser against a simulated phone and server, and checks
 * what each page gives back to the form that opened it. Most tests set canned responses, open a
 * page through `openStep`, tap through it like a user, and then read the array that `openStep`
 * returned, which fills as the stub form's callbacks fire. Responses can be replaced in the middle
 * of a test, so their order relative to the taps matters. The sheet page and the page that only
 * distributes are checked by their dialogs and posted bodies instead, since no callback is
 * expected of them.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone } from '../../../tests/harness'
import { openStep, takeStep } from './testing'

/**
 * Holds both kinds of quotes, a backslash, a line break and a tag, so a page that escapes, trims
 * or renders the opinion on its way to the form fails the comparison.
 */
const opinion = '同意 "\'\\\n<b>'
/**
 * `magree` is the string 'false', and the expected requests carry that same string. A page that
 * turned it into a boolean would fail.
 */
const extras = {
  flow_instanceid: 7,
  flow_bookmark: 'b1',
  flow_todolistid: 9,
  mcomment: opinion,
  magree: 'false',
}

/**
 * Returns a function so that each request gets a new Response; a body can be read only once, so a
 * shared one would fail on the second request.
 */
const respondWith = (executedModel: unknown) => () => Response.json({ isSucceed: true, executedModel })
const person = (approver_employee_id: number, approver_employee_name: string) => ({
  approver_employee_id,
  approver_employee_name,
})
const post = (id: number, text: string) => ({ dep_station_id: id, dep_station_memo: text })

/**
 * The two types differ in how many approvers they accept. The cases below expect several people to
 * stay chosen for this step, while for `laterStep` a second tap on another person replaces the
 * first.
 */
const firstStep = { act_id: 31, actname: '会签', acttypename: '多人会签', act_instanceid: 41 }
const laterStep = { act_id: 32, actname: '复核', acttypename: '单人审批', act_instanceid: 42 }

// The keys of each `request` stand in the order in which the page must write them, because the
// test compares JSON text. In the first case the taps 丙, 乙, 甲, 乙 leave 3 and 1: the second tap on
// 乙 removes that choice, and the rest keep the order of tapping. The second case gives no opinion
// and an empty to-do id, so those keys must be missing from the text.
test.each([
  {
    page: 'newnextstep',
    answers: {
      'flow/nextsteps': { flowIsFinished: false, nextStepList: [firstStep] },
      'flow/nextapprovers': [person(1, '甲'), person(2, '乙'), person(3, '丙')],
    },
    taps: ['丙', '乙', '甲', '乙'],
    requiredMessage: '请选择办理人！',
    callback: 'nextStepCallBack',
    request: {
      instanceid: 7,
      bookmarkname: 'b1',
      CurrentToDoListID: 9,
      gonext: true,
      NextApprovers: [person(3, '丙'), person(1, '甲')],
      JumpStepAct_ID: 31,
      flow_commit: opinion,
      isagree: 'false',
    },
  },
  {
    page: 'newnextstep',
    given: { flow_instanceid: 7, flow_bookmark: 'b1', flow_todolistid: '' },
    answers: {
      'flow/nextsteps': { flowIsFinished: false, nextStepList: [laterStep] },
      'flow/nextapprovers': [person(1, '甲'), person(2, '乙')],
    },
    taps: ['甲', '乙'],
    requiredMessage: '请选择办理人！',
    callback: 'nextStepCallBack',
    request: {
      instanceid: 7,
      bookmarkname: 'b1',
      gonext: true,
      NextApprovers: [person(2, '乙')],
      JumpStepAct_ID: 32,
    },
  },
  {
    page: 'newbackstep',
    answers: {
      'flow/earliersteps': [firstStep],
      'flow/earlierapprovers': [person(1, '甲'), person(2, '乙')],
    },
    taps: ['甲'],
    requiredMessage: '请选择退回办理人',
    callback: 'backStepCallBack',
    request: {
      instanceid: 7,
      CurrentToDoListID: 9,
      RollbackActID: 31,
      RollbackAct_InstanceID: 41,
      bookmarkname: 'b1',
      gonext: false,
      flow_commit: opinion,
      isagree: 'false',
    },
  },
  {
    page: 'gothisback',
    answers: {
      'flow/earliersteps': [firstStep],
      'flow/earlierapprovers': [person(1, '甲'), person(2, '乙')],
    },
    taps: ['甲'],
    requiredMessage: '请选择撤回办理人',
    callback: 'backStepCallBack',
    request: {
      instanceid: 7,
      CurrentToDoListID: 9,
      RollbackActID: 31,
      RollbackAct_InstanceID: 41,
      bookmarkname: 'b1',
      gonext: false,
      beenrollback_reason: opinion,
      beenrollback: true,
      UseOAuthAsUserInfo: true,
    },
  },
  {
    page: 'freebackstep',
    answers: {
      'flow/freehandlers': [
        { approver_station_id: 51, approver_employee_name: '甲' },
        { approver_station_id: 51, approver_employee_name: '乙' },
      ],
    },
    taps: ['乙'],
    requiredMessage: '请选择退回办理人',
    callback: 'freenextstepcallback',
    request: {
      instanceid: 7,
      NextApprovers: [{ approver_employee_station_id: 51 }],
      flow_commit: opinion,
      isagree: 'false',
      gonext: false,
      CurrentToDoListID: 9,
    },
  },
])(
  '$page hands over the chosen step',
  async ({ page, given, answers, taps, requiredMessage, callback, request }) => {
    const it = await phone()
    for (const [service, model] of Object.entries(answers)) it.setResponse(service, respondWith(model))
    const handed = openStep(it, page, given ?? extras)
    await expect.element(screen.getByText(taps[0]!)).toBeVisible()
    // Submitting before anything is chosen must only raise the message of this page.
    await control('done').click()
    await answer(requiredMessage)
    for (const name of taps) await screen.getByText(name).click()
    await control('done').click()
    // Exactly one entry also proves that the earlier, premature submission handed over nothing.
    expect(handed).toEqual([[callback, JSON.stringify(request)]])
    await expect.element(control('done')).not.toBeInTheDocument()
  },
)

test('a free flow goes to the post that was chosen after the last search', async () => {
  const it = await phone()
  const handed = openStep(it, 'freenextstep', { ...extras, flow_todolistid: '' }, 'views_wf2')
  it.setResponse('function/list2', respondWith([post(1, '大区经理'), post(2, '主管')]))
  await control('seach').click()
  await screen.getByText('主管').click()
  // The second search returns other posts, so the 主管 chosen from the first result is no longer on
  // offer. The message after the next submission shows that this choice was dropped and not sent
  // unseen.
  it.setResponse('function/list2', respondWith([post(3, '会计'), post(4, '出纳')]))
  await control('in_zj').fill('财务')
  await control('seach').click()
  await expect.element(screen.getByText('出纳')).toBeVisible()
  await control('done').click()
  await answer('请选择岗位！')
  await screen.getByText('出纳').click()
  await control('done').click()
  expect(it.bodies('function/list2').at(-1)).toEqual({
    FuncName: 'getdepstationselect1',
    FucParms: [
      { getclassinfo: 'in_dep_id', DBType: 'int', FieldValue: '0' },
      { getclassinfo: 'in_zj_flag', DBType: 'int', FieldValue: 1 },
      { getclassinfo: 'in_zj', DBType: 'varchar', FieldValue: '财务' },
      { getclassinfo: 'in_dep_lx', DBType: 'varchar', FieldValue: '' },
      { getclassinfo: 'in_station_lx', DBType: 'varchar', FieldValue: '' },
      { getclassinfo: 'in_select_depstationid', DBType: 'varchar', FieldValue: '' },
      { getclassinfo: 'in_num', DBType: 'int', FieldValue: '5' },
    ],
  })
  // `CurrentToDoListID` is absent because the page was opened with an empty to-do id.
  const request = {
    instanceid: 7,
    NextApprovers: [{ approver_employee_station_id: 4, approver_employee_station_name: '出纳' }],
    flow_commit: opinion,
    isagree: 'false',
    gonext: true,
  }
  expect(handed).toEqual([['freenextstepcallback', JSON.stringify(request)]])
})

test('people chosen for one step are never sent with another', async () => {
  const it = await phone()
  const handed = openStep(it, 'newbackstep', extras)
  // Collects the resolvers of the held requests, so the test decides when the slow answers arrive.
  const late: (() => void)[] = []
  it.setResponse('flow/earliersteps', respondWith([firstStep, laterStep]))
  it.setResponse('flow/earlierapprovers', async ({ body }) => {
    const { act_instanceid } = body as typeof firstStep
    // Approvers of step 42 arrive at once, while those of step 41 hang until released. This puts
    // the answer for the abandoned step after the one for the current step.
    if (act_instanceid === 42) return respondWith([person(2, '乙')])()
    await new Promise<void>((resolve) => late.push(resolve))
    return respondWith([person(1, '甲')])()
  })
  await takeStep('复核')
  await screen.getByText('乙').click()
  await takeStep('会签')
  // 乙 was chosen for 复核, and the people of 会签 are still loading, so nobody may count as chosen
  // now.
  await control('done').click()
  await answer('请选择退回办理人')
  await takeStep('复核')
  await expect.element(screen.getByText('乙')).toBeVisible()
  for (const answerNow of late) answerNow()
  // Absence can't be awaited: the next check would pass at once, before a late answer had a chance
  // to show 甲. The pause gives the released responses time to reach the page.
  await new Promise((resolve) => setTimeout(resolve, 100))
  await expect.element(screen.getByText('甲')).not.toBeInTheDocument()
  await screen.getByText('乙').click()
  await control('done').click()
  expect(JSON.parse(handed[0]![1])).toMatchObject({ RollbackActID: 32, RollbackAct_InstanceID: 42 })
})

test('a sheet with several next steps goes to no approver whom nobody has chosen', async () => {
  const it = await phone()
  const steps = [firstStep, laterStep].map((step) => ({ ...step, acttype: 1 }))
  it.setResponse('flow/nextsteps', respondWith({ nextStepList: steps }))
  // The only candidate is listed but not chosen, and submitting must ask for an approver. With the
  // id 0, a check for a truthy id would not tell a chosen person from none.
  it.setResponse('flow/nextapproverentries', respondWith([{ id: 0, text: '甲' }]))
  it.open('jqworkflow/flowProcess', { ins: 7, tid: 9, bk: 'b1', ckn: '转下一步' })
  await expect.element(screen.getByText('甲')).toBeVisible()
  await control('flowProcess_ok').click()
  await answer('请选择审批人')
})

test('a tap on the steps while they load neither repeats the request nor drops its response', async () => {
  const it = await phone()
  // Keeps the request open while the picker is tapped. A second request would get the same
  // promise, so only the count at the end reveals it.
  const late = Promise.withResolvers<Response>()
  it.setResponse('flow/nextsteps', () => late.promise)
  openStep(it, 'newnextstep', extras)
  await control('bzpicker').click()
  late.resolve(respondWith({ nextStepList: [firstStep, laterStep] })())
  await takeStep('复核')
  expect(it.bodies('flow/nextsteps')).toHaveLength(1)
})

test.each([
  ['a refusal', extras, '服务器拒绝'],
  ['a missing instance', { ...extras, flow_instanceid: '' }, '无法获取InstanceID,请联系系统管理员'],
])('a free flow whose earlier handlers are unknown shows %s', async (_, given, message) => {
  const it = await phone()
  // Both cases get a refusal, so the other message for an empty instance id can't come from the
  // server's answer.
  it.setResponse('flow/freehandlers', 'refuse')
  openStep(it, 'freebackstep', given)
  await answer(message)
  await expect.element(screen.getByText('没有可选的办理人')).toBeVisible()
})

test('a tap on the step reloads an empty list, and a single candidate is preselected', async () => {
  const it = await phone()
  it.setResponse('flow/nextsteps', respondWith(null))
  it.setResponse('flow/nextapprovers', respondWith([]))
  const handed = openStep(it, 'newnextstep', extras)
  await expect.element(screen.getByText('没有可选的步骤')).toBeVisible()
  it.setResponse('flow/nextsteps', respondWith({ nextStepList: [laterStep] }))
  // With the list empty, this tap fetches the steps again. The single step that arrives is taken
  // without another tap, as the approvers' empty message shows.
  await control('bzpicker').click()
  await expect.element(screen.getByText('没有可选的办理人')).toBeVisible()
  it.setResponse('flow/nextapprovers', respondWith([person(1, '甲')]))
  // Choosing the step that is already current must fetch its approvers again, as the response has
  // changed since.
  await takeStep('复核')
  // The label counts one chosen person although nobody tapped 甲.
  await button('提交（已选 1）').click()
  expect(JSON.parse(handed[0]![1])).toMatchObject({ NextApprovers: [person(1, '甲')] })
})

// A warning appears where the outcome differs from what the button suggests: 下一步 or 分发 that would
// end the flow, or 结束 while steps remain. Once the flow has ended, there is nothing left to warn
// of.
test.each([
  { opener: '下一步', flowIsFinished: true, ended: false, warnings: ['提交后流程将结束。'] },
  { opener: '分发', flowIsFinished: true, ended: false, warnings: ['提交后流程将结束。'] },
  { opener: '分发', flowIsFinished: true, ended: true, warnings: [] },
  {
    opener: '结束',
    flowIsFinished: false,
    ended: false,
    warnings: ['流程还有后续步骤，提交后将转交下一步办理。'],
  },
  { opener: '下一步', flowIsFinished: false, ended: false, warnings: [] },
])(
  'opened by $opener, the page shows what will happen: $warnings',
  async ({ opener, flowIsFinished, ended, warnings }) => {
    const it = await phone()
    it.setResponse('flow/nextsteps', respondWith({ flowIsFinished, nextStepList: [firstStep, laterStep] }))
    const handed = openStep(it, 'newnextstep', { ...extras, button: opener, ended })
    await expect.element(screen.getByText(flowIsFinished ? '分发范围' : '请先选择步骤')).toBeVisible()
    await expect.element(screen.getByRole('heading', { name: opener })).toBeVisible()
    expect(
      screen
        .getByRole('alert')
        .elements()
        .map((warning) => warning.textContent),
    ).toEqual(warnings)
    await button('提交').click()
    // With steps remaining, two are on offer and none is picked, so submitting hands over nothing.
    // A finished flow needs no step and is handed over, unless it had already ended.
    expect(handed).toHaveLength(flowIsFinished && !ended ? 1 : 0)
  },
)

const crowd = (size: number) => Array.from({ length: size }, (_, at) => person(at, `员工${at}号`))

test('a step with thousands of approvers lists them by name, and a lost request can be repeated', async () => {
  const it = await phone()
  it.setResponse('flow/nextsteps', 'lose')
  openStep(it, 'newnextstep', extras)
  await expect.element(button('重试')).toBeVisible()
  it.setResponse('flow/nextsteps', respondWith({ flowIsFinished: false, nextStepList: [firstStep] }))
  it.setResponse('flow/nextapprovers', respondWith(crowd(5000)))
  await button('重试').click()
  await expect.element(screen.getByText('共 5000 人')).toBeVisible()
  // For 5000 people the page shows only their number until a name is entered.
  expect(screen.getByRole('checkbox').elements()).toHaveLength(0)
  await control('approver_employee_name').fill('499')
  await expect.element(screen.getByText('员工4999号')).toBeVisible()
  // Of the numbers 0 to 4999, those containing 499 are 499 itself, 1499, 2499, 3499 and 4499, and
  // 4990 to 4999: 1 + 4 + 10 = 15.
  expect(screen.getByRole('checkbox').elements()).toHaveLength(15)
  it.setResponse('flow/nextapprovers', respondWith(crowd(100)))
  // None of the numbers 0 to 99 contains 499, so a filter left in place could hide the whole new
  // list.
  await control('approver_employee_name').fill('')
  await takeStep('会签')
  await expect.element(screen.getByText('员工0号')).toBeVisible()
})

/** Ticks people of several departments in the employee picker. */
async function chooseReaders(people: [department: string, name: string][]) {
  await control('fffwbtn').click()
  for (const [department, name] of people) {
    await screen.getByText(department, { exact: true }).first().click()
    await screen.getByText(name).click()
  }
  await control('done').click()
}

test.each([
  ['newnextstep', 'overStepCallBack'],
  ['freeendstep', 'freeoverStepCallBack'],
])('%s ends the flow, and sends it to readers only with a notice', async (page, callback) => {
  const it = await phone()
  it.setResponse('flow/nextsteps', respondWith({ flowIsFinished: true, nextStepList: [] }))
  const id = (name: string) =>
    it.backend.people.find(({ employee_name }) => employee_name === name)!.employee_id
  const handed = openStep(it, page, extras)
  await chooseReaders([['市场部', '曹磊']])
  // A second visit to the picker replaces the first choice, so 曹磊 is gone. The names then appear
  // grouped by department, not in the order of the taps.
  await chooseReaders([
    ['财务部', '杨帆'],
    ['市场部', '许文婷'],
    ['财务部', '秦浩'],
  ])
  await expect.element(control('fffwbtn')).toHaveValue('杨帆,秦浩,许文婷,')
  await control('tzlr').fill(opinion)
  await control('finish').click()
  await answer('您确定将此单据分发给选定的人员查看吗?', '否')
  // Declining the question must leave the page open with its entries, since the next tap submits
  // them again.
  expect(handed).toEqual([])
  await control('finish').click()
  await answer('您确定将此单据分发给选定的人员查看吗?', '是')
  const readers = ['杨帆', '秦浩', '许文婷'].map((name) => person(id(name), name))
  const request = { FlowInstanceID: 7, NotiContent: opinion, DisToReadUsers: readers }
  // Polls because the callback may follow the closing of the dialog with a delay.
  await expect.poll(() => handed).toEqual([[callback, JSON.stringify(request)]])

  const again = openStep(it, page, extras)
  await chooseReaders([['市场部', '曹磊']])
  await expect.element(screen.getByText('请选择人员并填写通知内容。')).toBeVisible()
  await control('finish').click()
  // Without a notice the chosen reader is left out, and the flow ends with no question asked.
  const nobody = { FlowInstanceID: 7, NotiContent: '', DisToReadUsers: [] }
  expect(again).toEqual([[callback, JSON.stringify(nobody)]])
})

test('the page that only distributes posts by itself and keeps its choices when refused', async () => {
  const it = await phone()
  it.setResponse('flow/distribute', 'refuse')
  openStep(it, 'onlyforff', extras)
  await control('tzlr').fill('请知悉')
  await control('finish').click()
  await answer('您确定将此单据分发给选定的人员查看吗?', '是')
  await answer('服务器拒绝')
  // The refused post must not clear the notice, as the retry below sends it without typing it
  // again.
  await expect.element(control('tzlr')).toHaveValue('请知悉')
  it.setResponse('flow/distribute', respondWith(null))
  await control('finish').click()
  await answer('您确定将此单据分发给选定的人员查看吗?', '是')
  await answer('分发成功！')
  await expect.element(control('finish')).not.toBeInTheDocument()
  expect(it.bodies('flow/distribute').at(-1)).toEqual({
    FlowInstanceID: 7,
    NotiContent: '请知悉',
    DisToReadUsers: [],
  })
})

test.each(['views', 'views_wf2'])(
  'leaving a step page of %s by the back arrow hands over nothing',
  async (set) => {
    const it = await phone()
    const handed = openStep(it, 'freeendstep', extras, set)
    await expect.element(control('finish')).toBeVisible()
    // The step page lies over the form, which may have a back button too, so the last one is
    // tapped.
    await button('返回').last().click()
    await expect.element(control('finish')).not.toBeInTheDocument()
    expect(handed).toEqual([])
  },
)
