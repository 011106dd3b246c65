/*
 * Takes requests through their approval flows over the same endpoints that the pages use, and
 * checks what each person may do at each point. `startedRequest` creates a backend, signs in four
 * employees and starts a request for the first of them. From then on the applicant sends it with
 * `flow/process`, and the handlers act through `deal`, which looks up their to-do item first.
 * `flow/buttons`, the to-do lists and the recorded opinions then show where the request stands.
 * The last test is about the charts: it checks that a drawn letter exists for each step name.
 */
import { expect, test } from 'vitest'
import { createBackend, type Backend } from '../../index'
import { employee } from '../../testing'
import { dayText, inDays } from '../dates'
import { freeChain, ownChain } from './approvalChains'
import { letters } from './chart'
import { flowsOf, type StepDefinition } from './versions'

type Employee = Awaited<ReturnType<typeof employee>>

interface Started {
  instanceid: number
  buzpkid: number
}

interface Todo {
  instanceid: number
  todolistid: number
  bookmark: string
  flow_status_name: string
}

/** The firm, the people on the approval chain of a request, and a new request of the representative. */
async function startedRequest(flow_versionid = 101, record: object = { out_area: '绍兴' }) {
  const backend = createBackend()
  // `Promise.all` keeps the order of the names, so each variable gets the employee at its place in
  // the list. The tests rely on these roles, and a changed number here would send to-do items to
  // someone who isn't signed in.
  const [applicant, manager, provinceManager, clerk] = await Promise.all(
    ['A001', 'A002', 'A003', 'A007'].map((name) => employee(backend, name)),
  )
  if (!applicant || !manager || !provinceManager || !clerk) throw new Error('no staff')
  return {
    backend,
    applicant,
    manager,
    provinceManager,
    clerk,
    ...(await start(applicant, flow_versionid, record)),
  }
}

function start({ ask }: Employee, flow_versionid: number, record: object): Promise<Started> {
  const BuzJSON = JSON.stringify(record)
  return ask('flow/start', {
    flow_versionid,
    flow_title: '测试',
    UseOAuthAsUserInfo: true,
    buzjsonstring: BuzJSON,
    BuzTableDMLData: [{ ClientKeyName: 'newadd', BuzData: { BuzJSON } }],
  })
}

async function todos({ ask }: Employee): Promise<Todo[]> {
  const parameters = {
    in_employeestationid: ['int', '@SYS_StationID'],
    in_flow_type_name: ['varchar', ''],
    in_flow_title: ['varchar', '测试'],
    in_emergency_levelid: ['int', 0],
    in_flow_createtime_start: ['varchar', ''],
    in_flow_createtime_end: ['varchar', ''],
    in_flow_todotime_start: ['varchar', ''],
    in_flow_todotime_end: ['varchar', ''],
    in_flow_type_id: ['varchar', ''],
    in_flowid: ['varchar', ''],
    in_creator_dept_name: ['varchar', ''],
    in_pageindex: ['int', 0],
    in_pagesize: ['int', 30],
    in_creator_employee_name: ['varchar', ''],
  }
  // `Object.entries` gives string keys in the order they were written, so the parameters are sent
  // in the order of the list above.
  const FucParms = Object.entries(parameters).map(([FieldName, [DBType, FieldValue]]) => ({
    FieldName,
    DBType,
    FieldValue,
  }))
  // The function answers with a single row, and the to-do items lie deep inside its `out_result`.
  const [row] = await ask<[{ out_result: { ExecutedModel: { Data: Todo[] } } }]>('function/list', {
    FuncName: 'pro_bbsp_getmytodolist_paging2',
    FucParms,
  })
  return row.out_result.ExecutedModel.Data
}

/** Deals with the employee's to-do item as a form does; gives the refusal, if any. */
async function deal(who: Employee, step: object, service = 'flow/process'): Promise<string> {
  // Takes the first item in the list, so a test should leave a handler only one open request.
  // Without an item it throws, because a refusal text would look like an answer of the server.
  const [todo] = await todos(who)
  if (!todo) throw new Error('nothing to do')
  // The defaults approve the request. `step` is spread last and can replace any of them, even the
  // to-do number or the bookmark, which is how the tests send stale or missing values.
  return who.refusal(service, {
    instanceid: todo.instanceid,
    bookmarkname: todo.bookmark,
    CurrentToDoListID: todo.todolistid,
    flow_commit: '同意',
    isagree: 'true',
    ...step,
  })
}

/**
 * Names that match nobody are dropped without an error, so a misspelt one gives a shorter or empty
 * list of approvers. The approvers come in the order of `people`, not in that of the arguments.
 */
const to = ({ people }: Backend, ...names: string[]) => ({
  gonext: true,
  NextApprovers: people
    .filter(({ employee_name }) => names.includes(employee_name))
    .map(({ employee_id }) => ({ approver_employee_id: employee_id })),
})

const buttonsOf = async ({ ask }: Employee, instanceid: number, todolistid?: number) =>
  (await ask<{ flowBtn: string[] }>('flow/buttons', { instanceid, todolistid })).flowBtn

test('a request is returned, sent again and approved', async () => {
  const { backend, applicant, manager, clerk, instanceid, buzpkid } = await startedRequest()
  expect(await buttonsOf(applicant, instanceid)).toEqual(['gonext', 'del'])
  expect(await todos(applicant)).toEqual([])
  // A new request is no to-do item of its applicant, so `deal` would throw here. After a return it
  // is one, and the applicant can use `deal` as well.
  await applicant.ask('flow/process', { instanceid, ...to(backend, '王建国') })

  const [todo] = await todos(manager)
  expect(await buttonsOf(manager, instanceid, todo?.todolistid)).toEqual(['gonext', 'rollback', 'tem'])
  // A return has to name both the step and its instance. `flow/earliersteps` lists the steps that
  // can be returned to, and here the first is the applicant's.
  const [origin] = await manager.ask<[{ act_id: number; act_instanceid: number }]>('flow/earliersteps', {
    instanceid,
    FlowToDoListID: todo?.todolistid,
  })
  const back = { gonext: false, RollbackActID: origin.act_id, RollbackAct_InstanceID: origin.act_instanceid }
  expect(await deal(manager, { ...back, flow_commit: '请补充地点', isagree: 'false' })).toBe('')

  expect(await todos(applicant)).toMatchObject([
    { instanceid, flow_status_name: '退回', mobile_direct_view_name: 'qelwcsq/Apply' },
  ])
  expect(await deal(applicant, to(backend, '王建国'))).toBe('')
  expect(await deal(manager, to(backend, '李静'))).toBe('')
  expect(await clerk.ask('flow/nextsteps', { instanceid })).toEqual({
    flowIsFinished: true,
    nextStepList: [],
  })
  // The clerk is on the last stage, so going on needs no approvers and ends the flow.
  expect(await deal(clerk, { gonext: true })).toBe('')

  const header = await applicant.ask<{ flowIdeas: object[] }>('flow/info', { instanceid })
  expect(header).toMatchObject({ buzpkid, flow_status_name: '结束', creator_employee_name: '陈晓雯' })
  // Opinions are added and never replaced: the return stays in the list as the second entry, and
  // the second round follows it with three more.
  expect(header.flowIdeas).toMatchObject([
    { approver_employee_name: '陈晓雯', isrollback: 0 },
    { approver_employee_name: '王建国', isrollback: 1, flow_commit: '请补充地点', isagreetxt: '不同意' },
    { approver_employee_name: '陈晓雯', isrollback: 0 },
    { approver_employee_name: '王建国', isrollback: 0 },
    { approver_employee_name: '李静', isrollback: 0 },
  ])
  expect(backend.tables.find('oa_hr_out', 'oa_hr_out_id', buzpkid)).toMatchObject({ approvestatus: 6 })
  expect(await buttonsOf(applicant, instanceid)).toEqual(['dis'])
  expect(await applicant.refusal('flow/process', { instanceid, gonext: true })).toBe('流程已结束，不能再办理')
})

test('a step that the flow does not allow changes nothing', async () => {
  const { backend, applicant, manager, clerk, instanceid } = await startedRequest()
  // Sends as the applicant without a to-do number. The first four attempts are refused for their
  // approvers or their step, and the fifth shows that they left the request ready to be sent.
  const sendOn = (step: object) => applicant.refusal('flow/process', { instanceid, gonext: true, ...step })
  expect(await sendOn({})).toBe('请选择“大区经理审批”的办理人')
  expect(await sendOn(to(backend, '李静'))).toContain('不是“大区经理审批”的办理人')
  expect(await sendOn(to(backend, '王建国', '孙立群'))).toBe('“大区经理审批”只能有一个办理人')
  expect(await sendOn({ ...to(backend, '王建国'), JumpStepAct_ID: 99 })).toBe('所选步骤不是流程的下一步')
  expect(await sendOn(to(backend, '王建国'))).toBe('')

  // The snapshot is text because a reference to the same objects would change along with them, and
  // the comparison at the end would then pass whatever a refused call had done.
  const before = JSON.stringify(backend.flows.views.instances)
  expect(await sendOn(to(backend, '王建国'))).toBe('流程现在由王建国办理，您不能办理')
  expect(await clerk.refusal('flow/forceend', { instanceid })).toBe('您不能强制结束此流程')
  expect(await applicant.refusal('flow/delete', { instanceid })).toContain('只能由申请人删除')
  expect(await deal(manager, { ...to(backend, '李静'), CurrentToDoListID: '' })).toContain('缺少待办编号')
  expect(await deal(manager, { ...to(backend, '李静'), CurrentToDoListID: 1 })).toContain('待办编号')
  expect(await deal(manager, { ...to(backend, '李静'), bookmarkname: 'step_1' })).toContain('重新打开')
  expect(JSON.stringify(backend.flows.views.instances)).toEqual(before)
})

test('a request can be withdrawn until the next handler has acted', async () => {
  const { backend, applicant, manager, clerk, instanceid } = await startedRequest()
  const withdraw = async (who: Employee) => {
    const asked = { instanceid, bookmark: '', beenrollback: true }
    // `refusal` gives an empty text when the server accepts the call, so a text that isn't empty
    // means there is no step to take back. The same question is then asked again for its answer.
    if (await who.refusal('flow/earliersteps', asked)) return 'nothing to withdraw'
    const [step] = await who.ask<[{ act_id: number; act_instanceid: number }]>('flow/earliersteps', asked)
    const { act_id: RollbackActID, act_instanceid: RollbackAct_InstanceID } = step
    return who.refusal('flow/process', {
      instanceid,
      gonext: false,
      beenrollback: true,
      beenrollback_reason: '填错了',
      RollbackActID,
      RollbackAct_InstanceID,
    })
  }
  await applicant.ask('flow/process', { instanceid, ...to(backend, '王建国') })
  expect(await buttonsOf(applicant, instanceid)).toContain('this')
  expect(await withdraw(applicant)).toBe('')
  expect(await todos(manager)).toEqual([])
  await deal(applicant, to(backend, '王建国'))
  await deal(manager, to(backend, '李静'))
  // The manager has acted by now, so the applicant's chance is gone. The manager can still
  // withdraw, since the clerk hasn't acted, and that moves the item from the clerk's list back to
  // the manager's.
  expect(await withdraw(applicant)).toBe('nothing to withdraw')
  expect(await withdraw(manager)).toBe('')
  expect(await todos(clerk)).toEqual([])
  expect(await todos(manager)).toHaveLength(1)
  const { flowIdeas } = await applicant.ask<{ flowIdeas: object[] }>('flow/info', { instanceid })
  // The withdrawal is the last entry but one. It counts as a rollback and carries its reason, but
  // no verdict, whereas the manager's return in the first test shows 不同意.
  expect(flowIdeas.at(-2)).toMatchObject({ flow_commit: '填错了', isrollback: 1, isagreetxt: '' })
})

test('the last of several countersigners sends the request on', async () => {
  const { backend, applicant, manager, clerk } = await startedRequest()
  const signing: StepDefinition = {
    actname: '会签',
    acttypename: '多人会签',
    posts: ['大区经理', '人事专员'],
  }
  // The version is added to this backend alone, so other tests don't see it. The request from
  // `startedRequest` was never sent on, which leaves the new one as the manager's only item.
  backend.versions.push(
    ...flowsOf('行政相关', [[signing]], [{ id: 900, name: '会签单', table: 'oa_sign', folder: 'sign' }]),
  )
  const { instanceid } = await start(applicant, 900, {})
  await applicant.ask('flow/process', { instanceid, ...to(backend, '王建国', '李静') })
  // The two undefined values take away the opinion that `deal` fills in by default, so that the
  // signature rests on `hqcommit` and `hqagree` alone.
  const opinion = { flow_commit: undefined, isagree: undefined, hqcommit: '同意', hqagree: true }
  expect(await deal(manager, { gonext: true })).toContain('请先会签')
  expect(await deal(manager, opinion, 'flow/countersign')).toBe('')
  expect(await todos(manager)).toEqual([])
  // The last signer can't merely sign, because nobody would be left to send the request on. The
  // clerk has to use `flow/process`, which here ends the flow.
  expect(await deal(clerk, opinion, 'flow/countersign')).toContain('您是最后会签人')
  expect(await deal(clerk, { gonext: true })).toBe('')
  expect(backend.flows.views.find(instanceid).status).toBe('结束')
})

test('after a countersign it is the last to sign who can withdraw', async () => {
  const { backend, applicant, manager, provinceManager, instanceid } = await startedRequest(207)
  const supervisor = await employee(backend, 'A009')
  await applicant.ask('flow/process', { instanceid, ...to(backend, '王建国') })
  await deal(manager, to(backend, '周敏', '高秀兰'))
  expect(await buttonsOf(manager, instanceid)).toEqual(['this'])
  // One of two signatures is enough to take the withdrawal from the manager, although the stage is
  // still open.
  await deal(supervisor, {}, 'flow/countersign')
  expect(await buttonsOf(manager, instanceid)).toEqual([])
  // The province manager signs last and so names the next handler. The right to withdraw passes to
  // this person alone, and the supervisor who signed earlier gets no button.
  await deal(provinceManager, to(backend, '杨帆'))
  expect(await buttonsOf(provinceManager, instanceid)).toEqual(['this'])
  expect(await buttonsOf(supervisor, instanceid)).toEqual([])
})

test('an applicant ends a record that needs no approval by sending it to himself', async () => {
  const { backend, applicant, instanceid: usual } = await startedRequest()
  backend.versions.push(
    ...flowsOf('客户相关', ownChain, [{ id: 902, name: '记录', table: 'oa_own', folder: 'own' }]),
  )
  const { instanceid } = await start(applicant, 902, {})
  const step = { instanceid, CurrentToDoListID: '', flow_commit: '', isagree: true }
  const send = (name: string, change = {}) =>
    applicant.refusal('flow/process', { ...step, ...to(backend, name), ...change })
  // The usual request of the same applicant shows that only a step with `allowsApplicant` takes
  // the applicant as its handler. The call after it shows that such a step takes nobody else.
  expect(await send('陈晓雯', { instanceid: usual })).toContain('不是“大区经理审批”的办理人')
  expect(await send('王建国')).toContain('的办理人')
  expect(await send('陈晓雯')).toBe('')
  expect(backend.flows.views.find(instanceid).status).toBe('结束')
  expect(await todos(applicant)).toEqual([])
})

test('a started request is found by its number, which it gets even when it brings none', async () => {
  const { applicant, instanceid, buzpkid } = await startedRequest()
  const { flow_fileno, clearbookmark } = await applicant.ask<Record<string, string>>('flow/info', {
    instanceid,
  })
  expect(flow_fileno).toMatch(/^\d{11}$/)
  // The status -1 doesn't shut out the request, which is still a draft. The number alone must find
  // it, and the expected list has exactly one entry.
  const asked = { model: { flow_fileno, flow_status: -1 }, pageIndex: 0, pageSize: 20 }
  expect(await applicant.ask('flow/own', asked)).toMatchObject({
    data: [
      { instanceid, buzpkid, flow_fileno, clearbookmark, flow_versionid: 101, flow_status_name: '拟稿' },
    ],
  })
})

test('a fee application can be claimed once it is approved', async () => {
  const { backend, applicant, manager, provinceManager, instanceid, buzpkid } = await startedRequest(201)
  // A function, because the rows have to be read anew before and after the approval. A request
  // that isn't listed yet gives undefined in both places.
  const listed = () => [
    backend.tables.find('oa_fee_apply_union_v', 'oa_fee_apply_id', buzpkid)?.approvestatus,
    backend.tables.find('oa_sp_v', 'sp_file_id', buzpkid)?.sp_caption,
  ]
  await applicant.ask('flow/process', { instanceid, ...to(backend, '王建国') })
  // `JumpStepAct_ID` says which step the request goes to, and it must be one of the next steps, as
  // the refusal of 99 in an earlier test shows.
  await deal(manager, { ...to(backend, '周敏'), JumpStepAct_ID: 20121 })
  expect(listed()).toEqual([undefined, undefined])
  await deal(provinceManager, { gonext: true })
  expect(listed()).toEqual([6, '测试'])
})

test('a free flow goes from post to post until a handler ends it', async () => {
  const { backend, applicant, manager } = await startedRequest()
  backend.versions.push(
    ...flowsOf('行政相关', freeChain, [{ id: 901, name: '自定义审批', table: 'oa_free', folder: 'free' }]),
  )
  const { instanceid } = await start(applicant, 901, {})
  // In a free flow the tests name the next handler by post, not by employee as `to` does.
  const post = (name: string) => {
    const person = backend.people.find(({ employee_name }) => employee_name === name)
    return { NextApprovers: [{ approver_employee_station_id: person?.station_id }] }
  }
  await applicant.ask('flow/freeprocess', { instanceid, gonext: true, ...post('王建国') })
  // A free flow can go back only to someone who has already handled it. That rules out the clerk
  // but not the applicant, who then sends it to the manager a second time.
  expect(await deal(manager, { gonext: false, ...post('李静') }, 'flow/freeprocess')).toContain('没有办理过')
  expect(await deal(manager, { gonext: false, ...post('陈晓雯') }, 'flow/freeprocess')).toBe('')
  expect(await deal(applicant, { gonext: true, ...post('王建国') }, 'flow/freeprocess')).toBe('')
  // What its buttons offer is accepted from a request that wasn't opened as a to-do item, too.
  expect(await manager.ask('flow/freebuttons', { instanceid })).toMatchObject({
    flowBtn: expect.arrayContaining(['gonext', 'over', 'rollback']),
  })
  // A wrong to-do number is refused even though the manager may end the flow. An empty one is
  // accepted here, while `flow/process` refuses it from a handler.
  const other = { gonext: true, CurrentToDoListID: 1 }
  expect(await deal(manager, other, 'flow/freeend')).toContain('CurrentToDoListID')
  expect(await deal(manager, { gonext: true, CurrentToDoListID: '' }, 'flow/freeend')).toBe('')
  expect(backend.flows.views.find(instanceid).status).toBe('结束')
})

const day = (ago: number) => dayText(inDays(-ago))

test('an attendance appeal has the punch records of its period, also after that has changed', async () => {
  // From seven days ago to yesterday makes seven days, as does the later period from 14 to 8 days
  // ago. Seven days in a row hold five weekdays whatever day the test runs on, and five records
  // are expected.
  const { backend, applicant, buzpkid } = await startedRequest(105, { sskssj: day(7), ssjssj: day(1) })
  const days = () =>
    backend.tables
      .select('oa_work_kqjlss_dtl', [{ FieldName: 'kqssid', OP: '=', Value: buzpkid }])
      .map(
        ({ checkindata }) =>
          backend.tables.find('oa_work_inout', 'oa_work_inout_id', Number(checkindata))?.work_date,
      )
  // The dates are compared as text. A detail row whose punch record can't be found gives
  // 'undefined', which sorts after a date that begins with a digit and so fails the upper bound.
  const expectDays = (from: string, to: string) => {
    expect(days()).toHaveLength(5)
    expect(days().every((date) => String(date) >= from && String(date) <= to)).toBe(true)
  }
  expectDays(day(7), day(1))
  await applicant.ask('record/update', {
    TableName: 'oa_work_kqjlss',
    PKFieldName: 'kqssid',
    BuzPKID: buzpkid,
    BuzJSON: JSON.stringify({ sskssj: day(14), ssjssj: day(8) }),
  })
  // Still five and not ten: the update has to replace the detail rows of the old period, not add
  // to them.
  expectDays(day(14), day(8))
})

/** Draws a letter as a line of letters.txt. */
function letterLine(letter: string): string {
  // The canvas must measure 24 by 24 like `letterSize` in the chart, since `write` there works out
  // the row and column of a dot from that size.
  const context = new OffscreenCanvas(24, 24).getContext('2d')!
  context.font = '24px "Noto Sans CJK SC", sans-serif'
  context.fillText(letter, 0, 21)
  const { data } = context.getImageData(0, 0, 24, 24)
  // Each pixel has four values, the fourth being its opacity. Dot 25, the second one in the second
  // row, is read at index 25 * 4 + 3 = 103 and is set if the value there is above 96.
  const dots = Array.from({ length: 24 * 24 }, (_, dot) => (data[dot * 4 + 3]! > 96 ? 1 : 0)).join('')
  // The 576 dots make 72 bytes, with the leftmost dot as the highest bit: '10000001' becomes 129.
  // `write` in the chart tests the bits in the same order, starting from 128.
  const bytes = dots.match(/.{8}/g)!.map((byte) => parseInt(byte, 2))
  return letter + btoa(String.fromCharCode(...bytes))
}

test('charts can write the names of all steps', () => {
  const versions = Object.values(createBackend().flows).flatMap((flows) => flows.versions)
  // The applicant's step isn't among the stages, but the chart draws it at the top, so its letters
  // are needed too.
  const steps = versions.flatMap(({ applicantStep, stages }) => [applicantStep, ...stages.flat()])
  const names = new Set(steps.flatMap(({ actname }) => [...actname]))
  const missing = [...names].filter((letter) => !letters.has(letter))
  // Without a Chinese font all letters are the same box.
  const hasFont = letterLine('一').slice(1) !== letterLine('二').slice(1)
  // With a font at hand, the failure message holds the finished lines for the missing letters,
  // ready to be added to the file.
  const advice = hasFont
    ? `Add to backend/server/workflow/letters.txt:\n${missing.map(letterLine).join('\n')}\n`
    : 'Install a Chinese font, such as Noto Sans CJK, and run this test again: it will draw the letters'
  expect(missing, advice).toEqual([])
})
