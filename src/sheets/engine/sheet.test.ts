import { expect, test } from 'vitest'
import {
  addRow,
  choose,
  fill,
  openTab,
  press,
  reply,
  screenText,
  visibleElements,
  submitRow,
  valueShown,
} from '../../../tests/userActions'
import { phone, type Phone } from '../../../tests/harness'
import {
  begin,
  confirmStep,
  marks,
  newest,
  reopen,
  saveSheet,
  step,
  terminal,
  tick,
  willPick,
} from '../../../tests/sheets'
import { settled, until } from '../../../tests/waiting'
import { stack } from '../../pages/pages'
import { dismissDialog, shown } from '../../platform/dialogs'
import { GetNextApprovers } from '../../workflow/stepPages/olderApprovers'
import { text } from '.'
import { probe } from './testing'

const page = 'kaw_oa_cw_mddxjdx'
const payout = {
  unit_id_mc: terminal('仁和药店'),
  hdkssj: '2027-03-01',
  hdjssj: '2027-03-31',
  hm: '仁和',
  khh: '工行',
  zh: '62220212',
  fpnr: '服务费',
}
const lost = 'xPost请求错误,请联系系统管理员,0'

async function filled() {
  const it = await begin(page)
  await fill(payout)
  return it
}

async function saved() {
  const it = await filled()
  await saveSheet()
  return it
}

/** A sheet that waits for the manager. */
async function sentOn() {
  const it = await saved()
  await step('btnNext', '王建国')
  return it
}

async function removeLine() {
  visibleElements('.delbtn')[0]?.click()
  await reply('您确定删除这一行吗?', '是')
}

async function tapText(text: string) {
  const holder = await until(
    () => visibleElements('*').findLast(({ textContent }) => textContent.includes(text)),
    screenText,
  )
  holder.click()
}

const lines = (it: Phone) => it.backend.tables.rows('oa_cw_mddxjdx_dtl_dxjmx')

test('the fields that the server rejects are marked until the next save', async () => {
  const it = await filled()
  await fill({ zh: '12' })
  await openTab('流程图')
  await press('btnStartFlow')
  expect(marks()).toEqual({ zh: '账号应为 8 至 30 位数字' })
  expect([shown.toast, shown.dialogs]).toEqual(['', []])

  const executedModel = [
    { name: 'unit_id', status: '<b>已停用</b>' },
    { name: 'secret', status: '没有预算' },
  ]
  it.setResponse('flow/start', () =>
    Response.json({ isSucceed: false, errorCode: -99, errorMsg: '有误', executedModel }),
  )
  await press('btnStartFlow')
  await reply('没有预算')
  expect(marks()).toEqual({ unit_id_mc: '<b>已停用</b>' })

  it.setResponse('flow/start', 'refuse')
  await press('btnStartFlow')
  expect([marks(), shown.toast]).toEqual([{}, '服务器拒绝'])
})

test('an unconfirmed start that is verified at once shows its success and no error', async () => {
  const it = await filled()
  it.setResponse('flow/start', 'loseAnswer')
  await saveSheet()
  expect(shown.dialogs).toEqual([])
})

test('a start whose response was lost is recovered, and its sheet accepts rows and files', async () => {
  const it = await filled()
  it.setResponse('flow/start', 'loseAnswer')
  it.setResponse('flow/own', 'lose')
  await press('btnStartFlow')
  await reply(lost)
  it.setResponse('flow/own', 'answer')
  await fill({ hm: '仁和药店' })
  await saveSheet()
  expect(it.bodies('flow/start')).toHaveLength(1)
  expect(it.backend.tables.rows('oa_cw_mddxjdx').at(-1)).toMatchObject({ hm: '仁和药店' })

  await openTab('附件')
  willPick(new File(['1'], '甲.pdf'), new File(['2'], '乙.doc'), new File(['3'], '丙.xls'))
  await press('上传文件')
  await reply('上传成功')
  const kept = () =>
    it.backend.files.of(String(newest(it).buzpkid), '门店动销奖兑现申请表').map((file) => file.file_realname)
  await settled()
  expect(kept().sort()).toEqual(['丙.xls', '乙.doc', '甲.pdf'])
  while (dismissDialog());
  for (const name of ['甲.pdf', '丙.xls']) {
    visibleElements(`[aria-label="选择${name}"]`)[0]?.click()
    await settled()
  }
  await press('删除所选')
  await reply('确定删除这 2 个文件', '是')
  expect(kept()).toEqual(['乙.doc'])
})

test('a changed line keeps its product, and one that the server has not deleted stays', async () => {
  const it = await saved()
  await addRow('动销', { cp_id: '银黄颗粒', dxj: '2' })
  const [before] = structuredClone(lines(it))
  await press('修改')
  await fill({ dxj: '3' })
  await submitRow()
  expect(lines(it)).toEqual([{ ...before, dxj: '3' }])

  it.setResponse('grid/write', () => new Response('', { status: 500 }))
  await removeLine()
  await reply('请求:/office/views/grid/write错误,{"status":500}')
  it.setResponse('grid/write', () => Response.json({ error: '已被引用' }))
  await removeLine()
  await reply('已被引用')
  expect(screenText()).toContain('银黄颗粒')

  it.setResponse('grid/write', 'answer')
  await removeLine()
  expect(lines(it)).toEqual([])
  expect(screenText()).not.toContain('银黄颗粒')
})

test('lines that come without the name of their product show it all the same', async () => {
  const it = await saved()
  for (const cp_jc of ['银黄颗粒', '板蓝根颗粒']) {
    const { cp_id } = it.backend.tables.find('xs_cp', 'cp_jc', cp_jc)!
    const line = { cp_id: cp_id!, oa_cw_mddxjdx_id: newest(it).buzpkid }
    it.backend.tables.insert('oa_cw_mddxjdx_dtl_dxjmx', 'oa_cw_mddxjdx_dtl_dxjmx_id', line)
  }
  await openTab('动销')
  await expect
    .poll(() =>
      visibleElements('article h3')
        .map(({ textContent }) => textContent)
        .sort(),
    )
    .toEqual(['板蓝根颗粒', '银黄颗粒'])
})

test('a sheet stays open if a step fails, and closes if it succeeded despite a lost response', async () => {
  const it = await saved()
  await press('btnNext')
  await press('flowProcess_ok')
  await reply('请选择审批人')
  await tick('王建国')
  await fill({ oaSPYJValue: '不同意' })
  await fill({ appIdea: '' })
  it.setResponse('flow/process', 'refuse')
  await confirmStep()
  await reply('服务器拒绝')
  expect(stack.map(({ path }) => path).slice(1)).toEqual([`jqviews/${page}`, 'jqworkflow/flowProcess'])
  const { instanceid, current, version } = newest(it)
  expect(it.bodies('flow/process')).toEqual([
    {
      JumpStepAct_ID: version.stages[0]![0]!.act_id,
      NextApprovers: [{ approver_employee_id: expect.any(Number), approver_employee_name: '王建国' }],
      bookmarkname: `step_${current.act_instanceid}`,
      flow_commit: '不同意',
      gonext: true,
      instanceid,
      isagree: false,
    },
  ])

  it.setResponse('flow/process', 'loseAnswer')
  await confirmStep()
  expect([stack.length, shown.toast, newest(it).status]).toEqual([1, '流程办理成功,请下拉刷新', '审批中'])
})

const place = { instanceid: expect.any(Number), bookmarkname: expect.stringMatching(/^step_/) }
const back = { RollbackActID: 80100, RollbackAct_InstanceID: expect.any(Number), gonext: false }
const toDo = { CurrentToDoListID: expect.any(Number) }
const { instanceid } = place

test.each([
  [
    'btnRollback',
    undefined,
    '',
    'flow/process',
    { ...place, ...back, ...toDo, flow_commit: '理由', isagree: true },
    '退回',
  ],
  [
    'btnFlowThis',
    'A001',
    '请填写撤回理由',
    'flow/process',
    { ...place, ...back, beenrollback: true, beenrollback_reason: '理由', UseOAuthAsUserInfo: true },
    '退回',
  ],
  [
    'btnShowFix',
    undefined,
    '请填写补正理由',
    'flow/fix',
    { instanceid, ...toDo, flow_commit: '理由' },
    '退回',
  ],
  ['btnAbort', 'A001', '请填写撤销理由', 'flow/abort', { instanceid, flow_commit: '理由' }, '强制结束'],
  ['btnTem', undefined, '', 'flow/forceend', { instanceid, flow_commit: '理由', isagree: true }, '强制结束'],
])(
  '%s takes its step with what the user wrote',
  async (button, account, required, service, request, status) => {
    const it = await sentOn()
    await reopen(it, account)
    await press(button)
    if (required) {
      await press('flowProcess_rollback_ok')
      await reply(required)
    }
    await fill({ appIdea: '理由' })
    await confirmStep()
    expect(it.bodies(service).at(-1)).toEqual(request)
    expect([stack.length, newest(it).status]).toEqual([1, status])
  },
)

test.each(['动销', '附件'])('the tab %s of a new sheet asks for a save first', async (tab) => {
  await begin(page)
  await openTab(tab)
  expect(screenText()).toContain('请保存基本信息后再进行操作')
})

test('a new sheet that was sent on from another device can no longer be changed', async () => {
  const it = await saved()
  const { instanceid, creator, version } = newest(it)
  const { flows } = it.backend
  const [manager] = flows.views.approvers(newest(it), version.stages[0]![0]!)
  const NextApprovers = [{ approver_employee_id: manager!.employee_id, approver_employee_name: '' }]
  flows.views.process({ instanceid, NextApprovers } as never, creator)
  await fill({ fpnr: '餐费' })
  await press('btnStartFlow')
  await reply('单据已在别处办理，现为“审批中”，不能再修改')
  expect(it.backend.tables.rows('oa_cw_mddxjdx').at(-1)).toMatchObject({ fpnr: '服务费' })
})

test("another's end of the flow is not mistaken for the one that is refused here", async () => {
  const it = await sentOn()
  await reopen(it)
  await press('btnTem')
  const { instanceid, creator } = newest(it)
  it.backend.flows.views.revoke(instanceid, '不再需要', creator)
  await confirmStep()
  await reply('您不能强制结束此流程')
  expect(stack).toHaveLength(3)
})

test('a sheet that was opened without a bookmark is withdrawn with that of its header', async () => {
  const it = await sentOn()
  it.open(`jqviews/${page}`, { ins: newest(it).instanceid, fvi: 801 })
  await press('btnFlowThis')
  await fill({ appIdea: '写错了' })
  await confirmStep()
  expect(it.bodies('flow/process').at(-1)).toMatchObject({ ...place, beenrollback: true })
  expect(newest(it).status).toBe('退回')

  // It is back with its applicant, who may have opened it without its to-do item.
  it.setResponse('flow/buttons', () => Response.json({ isSucceed: true, executedModel: { flowBtn: [] } }))
  it.open(`jqviews/${page}`, { ins: newest(it).instanceid, fvi: 801 })
  await settled()
  expect(screenText()).toMatch(/陈晓雯 撤回.*请从待办工作中打开/)
  await reopen(it)
  expect(screenText()).toContain('陈晓雯 撤回')
  expect(screenText()).not.toContain('请从待办工作中打开')
})

test('the last countersigner who disagrees sends the sheet back from the same page', async () => {
  const it = await sentOn()
  await reopen(it)
  await step('btnNext', '周敏')
  await reopen(it)
  await press('btnHQNO')
  expect(valueShown('appIdea')).toBe('不同意')
  await fill({ appIdea: '金额太高' })
  await confirmStep()
  expect(it.bodies('flow/countersign2')).toEqual([
    { ...place, ...toDo, hqagree: false, hqcommit: '金额太高' },
  ])
  expect(stack.map(({ path }) => path).slice(1)).toEqual(['jqworkflow/flowProcess'])
  await choose('modalOfFlowDilag_flowact', '大区经理审批')
  await fill({ oaSPYJValue: '不同意' })
  expect(screenText()).toMatch(/^会签不同意.*王建国/)
  await confirmStep()
  expect(it.bodies('flow/process').at(-1)).toMatchObject({
    gonext: false,
    isagree: false,
    flow_commit: '金额太高',
  })
  expect(newest(it).current.step.actname).toBe('大区经理审批')
  await reopen(it)
  await openTab('审批')
  expect(screenText()).toMatch(/金额太高 已办理 退回 不同意/)
})

test('a file that failed to upload is not called a photo', async () => {
  const it = await saved()
  it.setResponse('grid/upload', () => Response.json({ error: '文件太大' }))
  await openTab('附件')
  willPick(new File(['1'], '甲.pdf'))
  await press('上传文件')
  await reply('文件太大')
  expect(screenText()).toContain('文件还没有上传')
})

test('a draft is deleted after confirmation, closes, and leaves the drafts', async () => {
  const it = await saved()
  const draft = newest(it)
  stack.splice(0)
  it.open('views/main')
  await tapText('待办')
  await tapText('我的拟稿')
  await tapText('陈晓雯的门店动销奖兑现申请')
  await press('btnFlowDel')
  await reply('您确定删除吗?', '否')
  expect(it.bodies('flow/delete')).toEqual([])
  await press('btnFlowDel')
  await reply('您确定删除吗?', '是')
  expect(newest(it)).not.toBe(draft)
  expect([stack.length, shown.toast]).toEqual([1, '删除成功'])
  await expect.poll(screenText).toContain('我已审批 陈晓雯的出差申请')
})

test('a sheet whose record has not loaded offers no save', async () => {
  const it = await saved()
  it.setResponse('record/single', 'refuse')
  it.open(`jqviews/${page}`, { ins: newest(it).instanceid, fvi: 801 })
  await reply('服务器拒绝')
  expect(screenText()).toContain('单据没有加载成功')
  expect(visibleElements('#btnStartFlow')).toEqual([])
})

test('the start menu and the to-do portal lead to a sheet', async () => {
  const it = await phone()
  it.open('views/NewallApp')
  await tapText('门店动销奖兑现申请表')
  await fill(payout)
  await saveSheet()
  await step('btnNext', '王建国')

  await it.signIn('A002')
  it.open('jqviews/qel_myflowportal')
  await tapText('陈晓雯的门店动销奖兑现申请')
  await press('btnRollback')
  await confirmStep()
  expect([stack.at(-1)?.path, newest(it).status]).toEqual(['jqviews/qel_myflowportal', '退回'])
})

test('the start menu of the second page set opens a sheet too', async () => {
  const it = await phone()
  it.open('views_wf2/NewallApp')
  await tapText('门店动销奖兑现申请表')
  await fill(payout)
  await saveSheet()
})

test('a start can name an addressee, be forwarded automatically and request a duplicate check', async () => {
  const duplicateCk = { SaveDataDuplicateCheck: ['memo'], ErrorDisplayFieldName: 'memo' }
  const it = await probe({
    fields: { memo: text('备注') },
    duplicateCk,
    hasAddressee: true,
    autoToNext: true,
  })
  await fill({ flow_spman: '总经理' })
  await press('btnStartFlow')
  expect(it.bodies('flow/start')).toMatchObject([
    { ...duplicateCk, flow_spman: '总经理', AutoToNextApprovers: true },
  ])
})

test('a sheet calls the hook for the state in which it is opened', async () => {
  const it = await saved()
  const heard: string[] = []
  const hears = (state: string) => () => void heard.push(state)
  const hooks = { onTmpSave: hears('draft'), onApprove: hears('approval'), onOver: hears('end') }
  const request = newest(it)
  it.setResponse('record/single', () => Response.json({ isSucceed: true, executedModel: { memo: '' } }))
  for (const status of ['拟稿', '审批中', '强制结束'] as const) {
    request.status = status
    await probe({ fields: { memo: text('备注') }, ...hooks }, it, { ins: request.instanceid })
  }
  expect(heard).toEqual(['draft', 'approval', 'end'])
})

test.each([
  ['转下一步', 'flow/nextapprovers', [0, 1, 1], ['乙✓', '丙✓', '甲']],
  ['转下一步', 'flow/nextapprovers', [0, 0, 0], ['甲✓', '乙', '丙']],
  ['退回', 'flow/earlierapprovers', [0, 1, 0], ['乙✓', '甲✓', '丙✓']],
] as const)('%s by %s with the usual approvers %s', async (name, service, usual, offered) => {
  const executedModel = usual.map((default_approver, at) => ({
    default_approver,
    approver_employee_name: '甲乙丙'[at],
  }))
  const it = await phone()
  it.setResponse(service, () => Response.json({ isSucceed: true, executedModel }))
  const entries = await GetNextApprovers(name, { act_id: 1, act_instanceid: 2 }, 3)
  expect(entries.map(({ text, selected }) => `${String(text)}${selected ? '✓' : ''}`)).toEqual(offered)
})
