/*
 * Runs the suggestion, free flow, hotline and message approval pages from application to the end
 * of their flows. Helpers submit, countersign or forward a request through the buttons a user
 * would press. The tests then compare three things: what the page shows, which requests it sent,
 * and the state of the request in the backend. Handlers take turns on one phone, so the page must
 * be reopened as the next handler after each step.
 */
import { expect, test } from 'vitest'
import { noticesOf } from '../../../backend/subjects/notices/store'
import * as user from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'

/**
 * Returns a function, so that it can serve as the `submit` of a save test; direct calls therefore
 * need a second pair of parentheses. The post is both the search term and the text by which the
 * person is picked.
 */
const sendTo = (post: string) => async () => {
  await user.press('nextbtn')
  await user.fill({ in_zj: post })
  await user.press('seach')
  await user.finishStep({ person: post })
}

const zdysq = '申请借用会议室的投影仪'
const input = { zdysq, flow_title: '借用投影仪', flow_archname: '人事档案室' }

user.testSaves({
  'qelqssq/Apply': { input, expected: user.started({ zdysq }), submit: sendTo('会计') },
})

test('a free flow goes to the post that each handler chooses, back, and to its end', async () => {
  const it = await phone()
  const path = 'views/qelqssq/Apply'
  await user.openNew(it, path)
  await user.saveNew(input)
  await sendTo('会计')()
  await user.openAsHandler(it, path)
  await sendTo('人事专员')()
  await user.openAsHandler(it, path)
  await user.takeStep('backbtn', { person: '陈晓雯' })
  const request = await user.openAsHandler(it, path)
  // Going back must assign the task to 陈晓雯 again, who then chooses the next post afresh.
  expect(request.current.tasks[0]?.person.employee_name).toBe('陈晓雯')
  await sendTo('会计')()
  await user.openAsHandler(it, path)
  await user.takeStep('freeOver', { says: '流程结束成功！' })
  expect(request.status).toBe('结束')
  // A free flow ends through its own request, which carries nothing but the instance key. The
  // empty list below confirms that the page never asked for the buttons of an ordinary flow.
  expect(it.bodies('flow/freebuttons').at(-1)).toEqual({ instanceid: request.instanceid })
  expect(it.bodies('flow/buttons')).toEqual([])
})

const signers = ['周敏', '高秀兰', '韩丽华']

/**
 * Submits to all three signers at once, which leaves one open task for each of them.
 */
async function putUpForAdoption(it: Phone, path: string) {
  await user.openNew(it, path)
  await user.saveNew({
    tb_employee_name: user.picked('吴俊杰', { in_employee_name: '吴' }),
    wd_memo: '陈列不足',
    suggest_memo: '增加端架',
  })
  await user.takeStep('nextbtn', { person: signers })
}

/**
 * Both answers ask for confirmation, each in its own words. What follows depends on the signer:
 * the first two get a success message, while the last has to choose the next approver.
 */
async function sign(button: 'HqYesbtn' | 'HqNobtn', appIdea: string) {
  await user.fill({ appIdea })
  await user.press(button)
  await user.reply(button === 'HqYesbtn' ? '您确定同意会签?' : '您确定不同意会签?', '是')
}

test.each([
  { set: 'views', page: 'Examine', agrees: true, sendsStep: false },
  { set: 'views', page: 'Examine', agrees: false, sendsStep: false },
  { set: 'views_wf2', page: 'Apply', agrees: false, sendsStep: false },
  { set: 'views_wf2', page: 'Examine', agrees: false, sendsStep: true },
])(
  'the last of three signers forwards an adoption from $set/$page, agreeing: $agrees',
  async ({ set, page, agrees, sendsStep }) => {
    const it = await phone()
    const path = `${set}/qeljycn/Apply`
    await putUpForAdoption(it, path)
    // One signer agrees and one refuses, which shows that a refusal does not stop the remaining
    // signers.
    for (const button of ['HqYesbtn', 'HqNobtn'] as const) {
      await user.openAsHandler(it, path, `qeljycn/${page}`)
      await sign(button, '已阅')
      await user.reply('办理成功！')
    }
    expect(it.bodies('flow/countersign')).toMatchObject([{ hqagree: true }, { hqagree: false }])

    const request = await user.openAsHandler(it, path, `qeljycn/${page}`)
    // Two of the three tasks are finished by now, so the one without a finishing time belongs to
    // the last signer.
    const last = request.current.tasks.find(({ finishedtime }) => !finishedtime)!
    await sign(agrees ? 'HqYesbtn' : 'HqNobtn', '我的理由')
    await user.finishStep({ person: '李静' })

    const where = {
      instanceid: request.instanceid,
      bookmarkname: expect.any(String),
      CurrentToDoListID: last.todolistid,
      NextApprovers: [{ approver_employee_id: expect.any(Number), approver_employee_name: '李静' }],
    }
    // Most pages send the opinion as `hqcommit` with a boolean `hqagree`. The second-generation
    // approval page sends an ordinary step instead, with `flow_commit` and `isagree` as the string
    // 'false'.
    expect(it.bodies('flow/process').at(-1)).toEqual(
      sendsStep
        ? expect.objectContaining({ ...where, gonext: true, flow_commit: '我的理由', isagree: 'false' })
        : { ...where, hqcommit: '我的理由', hqagree: agrees, UseOAuthAsUserInfo: true },
    )
    // Whichever form the request took, the backend must end up with the same opinion and answer,
    // and the flow must move on.
    expect(last).toMatchObject({ flow_commit: '我的理由', isagree: agrees })
    expect(request.current.step.actname).toBe('人事审批')
  },
)

test('an adoption sends its key back as it was stored, though a list passes it as a string', async () => {
  const it = await phone()
  const path = 'views/qeljycn/Apply'
  await putUpForAdoption(it, path)
  const extras = toDoExtras(it.backend, it.backend.flows.views.instances.at(-1)!)
  // Imitates a list that passes the key as text. The expected JSON has the number without quotes,
  // so a key sent back as a string would not match.
  it.open(path, { ...extras, buzPKID: String(extras.buzPKID) })
  await user.settled()
  await user.saveNew({ suggest_memo: '增加堆头' })
  expect(it.bodies('record/update')).toMatchObject([
    { BuzJSON: expect.stringContaining(`"oa_suggest_id":${extras.buzPKID},`) },
  ])
})

test('a caring suggestion is not submitted without its department, and is saved before its step', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qellove/Apply')
  await user.saveNew({ suggest_dep_name: '财务部', suggest_memo: '报销快一些' })
  // The record was valid when saved. Emptying the department afterwards shows that moving on makes
  // its own check, before any procedure is called.
  await user.press('clear')
  await user.press('nextbtn')
  await user.reply('请录入对象部门!')
  expect(it.bodies('function/procedure')).toEqual([])

  await user.fill({ suggest_dep_name: '市场部' })
  await user.press('nextbtn')
  await user.reply('办理成功！')
  const request = it.backend.flows.views.instances.at(-1)!
  // Only the next button was pressed, so the new department can have reached the table only
  // through the save that precedes the step.
  expect(it.backend.tables.rows('oa_love')).toMatchObject([{ suggest_dep_name: '市场部' }])
  // The applicant is named as the next approver, and this single step already ends the flow.
  expect(it.bodies('flow/process')).toEqual([
    {
      CurrentToDoListID: '',
      instanceid: request.instanceid,
      bookmarkname: expect.any(String),
      flow_commit: '',
      isagree: true,
      gonext: true,
      NextApprovers: [
        { approver_employee_id: request.creator.employee_id, approver_employee_name: '陈晓雯' },
      ],
    },
  ])
  expect(request.status).toBe('结束')
})

test('the approval page of the hotline deletes without confirmation', async () => {
  const it = await phone()
  const path = 'views/qelzjllx/Apply'
  await user.openNew(it, path)
  await user.saveNew({ lx_memo: '仓库漏雨', flow_title: '举报', flow_archname: '人事档案室' })
  await user.openAsHandler(it, path)
  // The success message has to come straight after the press, with no question to answer in
  // between.
  await user.press('Delbtn')
  await user.reply('删除成功！')
  expect(it.backend.tables.rows('oa_zjllx')).toEqual([])
})

/**
 * The two message forms use different field names, mixed case here and lower case in the other,
 * and the test looks values up by these names.
 */
const booking = {
  MsgTitle: '会议室预订办法',
  PortalSubTypeName: '行政制度',
  StringReadScopes: '人事行政部,财务部,市场部',
  MsgContent: '会议室须提前一天向行政专员预订，用后请关闭投影仪和空调。',
}
const checkUp = {
  msgtitle: '关于年度健康体检的通知',
  portalmaintypename: '通知公告',
  msgcontent: '各部门：年度体检安排在下月第二周，请在本月底前向人事行政部报名。',
}

test.each([
  { path: 'views/qelxxfbsp/Examine', shows: checkUp, uploads: true },
  { path: 'views/xxfbsp/Examine', shows: booking, uploads: false },
  { path: 'views_wf2/xxfbsp/Examine', shows: booking, uploads: false },
])('$path shows the message, saves nothing, and approves it to the end', async ({ path, shows, uploads }) => {
  const it = await phone()
  const request = await user.openAsHandler(it, path)
  for (const [name, text] of Object.entries(shows)) await expect.poll(() => user.valueShown(name)).toBe(text)
  // The approver's comment must be the only text area that accepts typing; the message itself is
  // read-only.
  expect(user.visibleElements('textarea:read-write').map((box) => box.getAttribute('name'))).toEqual([
    'appIdea',
  ])
  expect(user.inReach('saveinfobtn')).toBeUndefined()
  await user.openTab('附件')
  expect(!!user.inReach('imageuploader')).toBe(uploads)

  await user.sendOn('周敏')
  await user.openAsHandler(it, path)
  await user.takeStep('overbtn')
  expect(request.status).toBe('结束')
  // Approving changes the flow alone: no request that counts as a write may have been sent.
  expect(it.sent.filter(user.isWrite)).toEqual([])
})

test('a message is among the notices only once it has been approved', async () => {
  const it = await phone()
  const path = 'views/qelxxfbsp/Examine'
  const { creator } = await user.openAsHandler(it, path)
  // A function rather than a list, because the notices have to be read again after each step. The
  // first approval is not enough; the title appears once the flow has ended.
  const titles = () => noticesOf(it.backend.tables, creator).map(({ msg_title }) => msg_title)
  await user.sendOn('周敏')
  expect(titles()).not.toContain(checkUp.msgtitle)
  await user.openAsHandler(it, path)
  await user.takeStep('overbtn')
  expect(titles()).toContain(checkUp.msgtitle)
})
