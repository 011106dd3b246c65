/*
 * Plays the terminal requests through a simulated phone and backend, and checks which actions are
 * open to applicants and approvers. `openInApproval` files a request, replaces the flow's answer
 * with a chosen list of handlers and opens the page again, so a test can pick the state that the
 * lock rules see. The other tests go through filing, rows and sending on by pressing the buttons
 * themselves.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  fill,
  openAsHandler,
  openNew,
  openTab,
  press,
  settled,
  reply,
  save,
  saveNew,
  screenText,
  sendOn,
  submitRow,
  valueShown,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { flowOf, toDoExtras } from '../../../tests/requests'
import type { Row } from '../../core/api/answers'
import { stack } from '../../pages/pages'

const filing = { in_sp_caption: '调整终端', in_arch_name: '浙江档案室' }

test.each([
  ['hxzd_new', 'nextbtn', '请填写申请明细！'],
  ['hxzd_del', 'overbtn', '请填写申请明细信息！'],
])('on %s an approver needs rows for %s', async (page, button, message) => {
  const it = await phone()
  await openNew(it, `views/sales/${page}`)
  await saveNew({ ...filing, dep_station_name: '姜海燕' }, 'chanpinmingxibtn')
  await addRow('申请明细', { trade_name: '华康' })
  await press('删除')
  await press('nextbtn')
  await reply('请填写申请明细！')
  await addRow('申请明细', { trade_name: '众信' })
  await sendOn()
  // The removal request checks its rows on `over` instead of `next`, so it is sent on once more
  // before the approver's turn.
  if (button === 'overbtn') await openAsHandler(it, `views/sales/${page}`).then(() => sendOn())

  // The applicant could not have sent the request without rows, so they are taken from the backend
  // afterwards. That leaves the approver's own check to be tested.
  it.backend.tables.rows('oa_hxzd_dtl').splice(0)
  await openAsHandler(it, `views/sales/${page}`)
  await press(button)
  await reply(message)
  // The page is still open, so the refused step did not go through.
  expect(stack).toHaveLength(1)
})

/** Opens a request that is in approval, after these people have handled it. */
async function openInApproval(path: string, handlers: string[]) {
  const it = await phone()
  await openNew(it, path.replace('Examine', 'Apply'))
  await saveNew({})
  const instance = flowOf(it.backend, path)!.flows.instances.at(-1)!
  const executedModel = {
    flow_status_name: '审批中',
    flowIdeas: handlers.map((approver_employee_name) => ({ approver_employee_name })),
    creator_employee_name: '陈晓雯',
  }
  // Set after the save, so that filing the request still runs against the backend's own flow.
  it.setResponse('flow/info', () => Response.json({ isSucceed: true, executedModel }))
  stack.splice(0)
  it.open(path, toDoExtras(it.backend, instance))
  await settled()
  await openTab(path.includes('zdsygg') ? '变更明细' : '终端明细')
}

const isOffered = (control: string) => document.getElementById(control) !== null
/**
 * The creator stands first and last among the handlers, which is how a returned request looks.
 */
const cameBack = ['陈晓雯', '王建国', '陈晓雯']

// An addition is locked once submitted, a removal only when ended or returned. In `views` the rows
// follow their own rule, `ended`, so a returned removal there still offers `addchanp` while
// `saveinfobtn` is gone; in `views_wf2` both are gone.
test.each([
  ['views/qelhxzdadd/Examine', [], ['addchanp']],
  ['views_wf2/qelhxzdadd/Examine', [], []],
  ['views_wf2/qelhxzddel/Examine', [], ['saveinfobtn', 'addchanp']],
  ['views/qelhxzddel/Examine', cameBack, ['addchanp']],
  ['views_wf2/qelhxzddel/Examine', cameBack, []],
])('%s in approval after %j offers %j', async (path, handlers, offered) => {
  await openInApproval(path, handlers)
  if (screenText().includes('更多')) await press('更多')
  expect(['saveinfobtn', 'addchanp'].filter(isOffered)).toEqual(offered)
})

test.each(['views/qelhxzdadd/Apply', 'views_wf2/qelzdsygg/Apply'])(
  'on %s a save unlocks the rows of a returned request',
  async (path) => {
    // The path has no `Examine` to replace, so the request is filed and reopened on the same page.
    await openInApproval(path, cameBack)
    expect(isOffered('addchanp')).toBe(false)
    expect(screenText()).toContain('请您先保存基本信息，然后再进行其他操作')
    await save()
    expect(isOffered('addchanp')).toBe(true)
  },
)

test('a changed terminal is checked like a new one, and is deleted by both its keys', async () => {
  const it = await phone()
  await openNew(it, 'views/sales/NADTerminal')
  expect(valueShown('in_sp_man')).toBeUndefined()
  await saveNew(filing, 'zhongduanmingxibtn')
  const terminal = { unit_name: '滨江区人民医院', area_name: '杭州市', zd_lx: '连锁' }
  const typed = { unit_address: '江南大道1号', change_reason: '停业', examen_path: '走访' }
  await addRow('申请明细', { ...terminal, ...typed }, 'addzhongd')
  const [{ gwzd_change_id, gwzd_change_dtl_id }] = it.backend.tables.rows('gwzd_change_dtl') as [Row]
  await press('编辑')
  await fill({ unit_address: '', examen_path: '' })
  await submitRow()
  await reply('终端地址不能为空！')
  await fill({ ...typed, examen_path: '电话' })
  await submitRow()
  // One body is expected although the row was submitted twice: the attempt without an address sent
  // nothing.
  expect(it.bodies('WebAPI/api/nadt/NADTerminalDetailsEdit')).toMatchObject([
    { gwzd_change_id, gwzd_change_dtl_id, ...terminal, ...typed, examen_path: '电话' },
  ])
  await press('删除')
  expect(it.bodies('WebAPI/api/nadt/NADTerminalDetailsDel')).toEqual([{ gwzd_change_id, gwzd_change_dtl_id }])
})
