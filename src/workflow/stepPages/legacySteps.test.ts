/*
 * Runs the legacy step pages in a browser against canned server responses and plays the user's
 * part. Responses are set before a page opens, because it starts loading without being asked. The
 * tests then check the messages shown, the bodies sent and what the form's callback was handed.
 * Callback arguments are mostly compared as whole JSON strings, so the order of their keys counts
 * as well.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone } from '../../../tests/harness'
import { openStep, takeStep } from './testing'

/**
 * The quotation mark in `condition` has to reach the server unchanged, and `appVersion` has to
 * stay a string while `appID` stays a number.
 */
const request = { appID: 7, appTID: 'QEL_TESBO_YX_ZDYQS', appVersion: '3', condition: 'a"b', isNewFlag: 1 }
/**
 * `request` has no `businessId`, yet the body carries one as an empty string. The button type is 6
 * for both next-step pages and 5 for the back step.
 */
const expectedBody = (ButtonType: number) => ({
  ButtonType,
  appID: 7,
  appTID: 'QEL_TESBO_YX_ZDYQS',
  appVersion: '3',
  businessId: '',
  condition: 'a"b',
  isNewFlag: 1,
})

const user = (appFieldName: string, appFieldValue: string) => ({
  appFieldType: 'user',
  appFieldName,
  appFieldValue,
})
/**
 * The name is fixed, so steps differ only by id and people, and a test has to pick among them by
 * position.
 */
const step = (nextStepID: number, ...acceptUserInfo: ReturnType<typeof user>[]) => ({
  nextStepID,
  nextStepName: '复核',
  acceptUserInfo,
})
/** Two steps of one name. */
const steps = [step(31, user('1', '甲'), user('2', '乙')), step(32, user('3', '丙'), user('4', '丁'))]

const stepInfo = 'WebAPI/api/WorkFlow/GetWFStepInfo'
const nextSteps = 'WebAPI/api/Workflow/GetWorkflowNextSteps'
const nextApprovers = 'WebAPI/api/Workflow/GetWorkflowNextApprovers'

// Only `nextstep` preselects the first step. Only `nextstepnew` asks a second service for the
// approvers; the other two find them inside the steps.
test.each([
  { page: 'nextstep', service: stepInfo, code: 6, startsWithFirst: true, callback: 'nextStepCallBack' },
  { page: 'nextstepnew', service: nextSteps, code: 6, callback: 'nextStepCallBack' },
  { page: 'backstep', service: stepInfo, code: 5, callback: 'backStepCallBack' },
])('$page hands over the step and its approver', async (row) => {
  const { page, service, code, startsWithFirst, callback } = row
  const it = await phone()
  it.setResponse(service, () => Response.json({ success: true, wfNextStepList: steps }))
  // Answers with the people of the step that was asked for, so a page that sent the wrong step id
  // would show the wrong names.
  it.setResponse(nextApprovers, ({ body }) => {
    const { nextStepID } = body as (typeof steps)[number]
    return Response.json({ approvers: steps.find((each) => each.nextStepID === nextStepID)?.acceptUserInfo })
  })
  const handed = openStep(it, page, request)
  // With several steps and none preselected, the page asks for a step and refuses to submit until
  // one is taken.
  if (!startsWithFirst) {
    await expect.element(screen.getByText('请先选择步骤')).toBeVisible()
    await control('done').click()
    await answer('请选择流程步骤！')
    await takeStep('复核')
  }
  // 乙 belongs to step 31. Changing to step 32 has to drop that choice, which the refused
  // submission below proves.
  await screen.getByText('乙').click()
  await takeStep('复核', 1)
  await expect.element(screen.getByText('丙')).toBeVisible()
  await control('done').click()
  await answer('请选择审批人！')
  await screen.getByText('丁').click()
  await control('done').click()
  // Both steps are called 复核, so id 32 shows that the second one was taken. 乙 must not appear
  // among the approvers.
  const choice = { nextstepid: 32, nextstepname: '复核', accpuser: [user('4', '丁')], ntype: '' }
  expect(handed).toEqual([[callback, JSON.stringify(choice)]])
  // Comparing the whole list also proves that the steps were requested exactly once.
  expect(it.bodies(service)).toEqual([expectedBody(code)])
})

test('an only approver is preselected unless there are several next steps', async () => {
  const it = await phone()
  // Each step has a single approver, but there are two steps, so neither 甲 nor 乙 may be chosen in
  // advance.
  const only = [step(31, user('1', '甲')), step(32, user('2', '乙'))]
  it.setResponse(stepInfo, () => Response.json({ success: true, wfNextStepList: only }))
  const handed = openStep(it, 'nextstep', request)
  await expect.element(screen.getByText('甲')).toBeVisible()
  await control('done').click()
  await answer('请选择审批人！')
  await takeStep('复核', 1)
  await expect.element(screen.getByText('乙')).toBeVisible()
  await control('done').click()
  await answer('请选择审批人！')
  expect(handed).toEqual([])

  // The same data cut down to one step: now 甲 is the only approver of the only step and is
  // preselected.
  it.setResponse(stepInfo, () => Response.json({ success: true, wfNextStepList: only.slice(0, 1) }))
  const next = openStep(it, 'nextstep', request)
  // The label contains the number of people chosen, so finding this button already proves the
  // preselection.
  await button('提交（已选 1）').click()
  expect(next).toMatchObject([['nextStepCallBack', expect.stringContaining('甲')]])
})

/**
 * Each name doubles as the person's id.
 */
const approvers = (...names: string[]) =>
  Response.json({ smallerThan100: false, approvers: names.map((name) => user(name, name)) })

test('approvers are searched on the server, and stale responses are ignored', async () => {
  const it = await phone()
  // Holds back the response to the search for 李 until the later search for 李静 has been answered
  // and shown.
  const late = Promise.withResolvers<Response>()
  it.setResponse(nextSteps, () => Response.json({ wfNextStepList: steps.slice(0, 1) }))
  it.setResponse(nextApprovers, () => approvers('王建国'))
  openStep(it, 'nextstepnew', request)
  await screen.getByText('王建国').click()
  it.setResponse(nextApprovers, () => late.promise)
  await control('appFieldValue').fill('李')
  it.setResponse(nextApprovers, () => approvers('李静'))
  await control('appFieldValue').fill('李静')
  await expect.element(screen.getByText('李静')).toBeVisible()
  // The older response arrives last. It must not replace the list, so 李迟到 may never appear.
  late.resolve(approvers('李迟到'))
  // Emptying the field sends no new request and leaves 李静 listed. 王建国, chosen before the searches,
  // no longer counts, so submitting is refused.
  await control('appFieldValue').fill('')
  await control('done').click()
  await answer('请选择审批人！')
  await expect.element(screen.getByText('李静')).toBeVisible()
  await expect.element(screen.getByText('李迟到')).not.toBeInTheDocument()
  // The first load has no name in its body at all, rather than an empty one.
  expect(it.bodies(nextApprovers)).toEqual([
    { ...expectedBody(6), nextStepID: 31 },
    { ...expectedBody(6), nextStepID: 31, approverUserRealName: '李' },
    { ...expectedBody(6), nextStepID: 31, approverUserRealName: '李静' },
  ])
})

test('the reason why the engine refuses the steps is shown', async () => {
  const it = await phone()
  // The server's own `mes` is shown. As no step was loaded, submitting afterwards still asks for a
  // step.
  it.setResponse(stepInfo, () => Response.json({ success: false, mes: '流程已经变化' }))
  openStep(it, 'backstep', request)
  await answer('流程已经变化')
  await control('done').click()
  await answer('请选择流程步骤！')
})

/** A tree of departments, each with people of its own. */
const department = (deptID: number, deptName: string, ...childs: object[]) => ({ deptID, deptName, childs })
const team = department(3, '杭州组')
/**
 * A department listed as a child carries no children of its own: 浙江省区 shows 杭州组 only in its own
 * entry. The page therefore has to fetch each level by its id.
 */
const tree = [department(1, '公司', department(2, '浙江省区')), department(2, '浙江省区', team), team]
const people: Record<number, [number, string][]> = {
  1: [[11, '董事长']],
  2: [
    [21, '陈晓雯'],
    [22, '王建国'],
  ],
  3: [
    [31, '李静'],
    [22, '王建国'],
  ],
}

const reader = (appFieldName: number, appFieldValue: string) => ({
  appFieldName,
  appFieldType: null,
  appFieldValue,
})

/**
 * Matches the whole text, and takes the first hit because a name can be on the screen more than
 * once.
 */
const tap = (text: string) => screen.getByText(text, { exact: true }).first().click()

test('an ended request goes to readers from all over the tree of departments', async () => {
  const it = await phone()
  it.setResponse('WebAPI/api/WorkFlow/GetDepartTree', ({ body }) => {
    const { deptID } = body as { deptID: unknown }
    // A request without a department id gets the root, 公司.
    return Response.json(tree.find((each) => each.deptID === (deptID || 1)))
  })
  it.setResponse('WebAPI/api/UserSelect/GetUserList', ({ body }) => {
    const { deptId } = body as { deptId: number }
    return Response.json(people[deptId]?.map(([userID, userName]) => ({ userID, userName })))
  })
  const handed = openStep(it, 'overstep', request)

  await control('fffwbtn').click()
  await tap('董事长')
  await control('done').click()
  await expect.element(control('fffwbtn')).toHaveValue('董事长,')

  // A second visit to the picker adds to the first. 董事长 is tapped on both visits but is handed
  // over once, still in first place.
  await control('fffwbtn').click()
  await tap('浙江省区')
  await tap('陈晓雯')
  await tap('杭州组')
  await tap('李静')
  await tap('公司')
  await tap('董事长')
  await control('done').click()
  await control('tzlr').fill('请知悉')
  await control('done').click()
  const end = {
    callUsers: [],
    distributeUsers: [reader(11, '董事长'), reader(21, '陈晓雯'), reader(31, '李静')],
    txfscheckvalue: '',
    tzlr: '请知悉',
  }
  expect(handed).toEqual([['overStepCallBack', JSON.stringify(end)]])
  // The last department opened was 公司, id 1. This service spells its parameter `deptId`, the
  // tree's service `deptID`.
  expect(it.bodies('WebAPI/api/UserSelect/GetUserList').at(-1)).toEqual({ deptId: 1, jzUser: true })

  const again = openStep(it, 'overstep', request)
  await control('fffwbtn').click()
  await tap('董事长')
  await control('done').click()
  await expect.element(control('fffwbtn')).toHaveValue('董事长,')
  expect(document.body.textContent, 'readers need no notice').not.toContain('填写通知内容。')
  await control('done').click()
  // The reader is handed over although the notice is empty; legacy forms do not tie one to the
  // other.
  const withoutNotice = { ...end, distributeUsers: [reader(11, '董事长')], tzlr: '' }
  expect(again).toEqual([['overStepCallBack', JSON.stringify(withoutNotice)]])
})
