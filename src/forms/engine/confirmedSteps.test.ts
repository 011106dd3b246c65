import { expect, test } from 'vitest'
import { waiting } from '../../../backend/server/workflow/instance'
import * as user from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { setPageSource, stack } from '../../pages/pages'
import { viewOf } from '../../registry'
import { choice, number, requestForm, text } from '.'

/** What is saved before a step that asks first, and needs no complete record. */

const form = requestForm({
  title: '试验',
  table: 'oa_hr_out',
  fields: {
    kind: choice('类型', { items: ['加班', '外出'] }),
    place: text('地点', { visible: ({ kind }) => kind === '外出' }),
    hours: number('小时'),
    reason: text('原因'),
    memo: text('备注'),
  },
  checks: [
    ['reason', '请填写原因'],
    ['place', '请填写地点'],
    ({ hours }) => Number(hours) > 12 && '不能超过12小时！',
  ],
  pages: { Apply: {} },
})
const complete = { kind: '加班', hours: '3', reason: '盘点', memo: '' }

async function reopen(it: Phone) {
  const instance = it.backend.flows.views.instances.at(-1)!
  const [task] = waiting(instance)
  if (task) await it.signIn(task.person.employee_no)
  stack.splice(0)
  const { instanceid: flow_instanceid, buzpkid: buzPKID } = instance
  it.open('views/probe/Apply', task ? toDoExtras(it.backend, instance) : { flow_instanceid, buzPKID })
  await user.settled()
}

/** The form of a request that waits for its first approver, and its stored record. */
async function handling(stored = {}) {
  const it = await phone()
  setPageSource(async (path) => (path === 'views/probe/Apply' ? form['views/*/Apply'] : viewOf(path)))
  it.open('views/probe/Apply', { flow_versionid: 101 })
  await user.saveNew(complete)
  await user.sendOn()
  const record = Object.assign(it.backend.tables.rows('oa_hr_out').at(-1)!, stored)
  await reopen(it)
  return { it, record }
}

test.each([
  ['a wrong field', {}, { reason: '', memo: '请补充' }, { memo: '请补充' }],
  ['what a check refuses beside a wrong field', {}, { reason: '', hours: '20' }, {}],
  ['a choice that lacks what it makes necessary', {}, { kind: '外出' }, {}],
  ['nothing for an error that was there before', { hours: '20' }, { memo: '太久' }, { memo: '太久' }],
])('a return leaves out %s', async (_, stored, entered, changed) => {
  const { it, record } = await handling(stored)
  await user.fill(entered)
  it.setResponse('flow/process', 'refuse')
  await user.takeStep('backbtn', { person: '', says: '服务器拒绝' })
  for (const [name, value] of Object.entries(entered)) expect(user.valueShown(name)).toBe(value)
  it.setResponse('flow/process', 'answer')
  await user.takeStep('backbtn', { person: '' })
  expect(record).toMatchObject({ ...complete, ...stored, ...changed })
})

test('a note made on an ended request is saved before the request is distributed', async () => {
  const { it, record } = await handling()
  await user.takeStep('nextbtn', { step: '人事审批', person: '' })
  await reopen(it)
  await user.takeStep('overbtn')
  await reopen(it)
  await user.fill({ memo: '已归档' })
  await user.press('Disbtn')
  await user.press('fffwbtn')
  await user.press('市场部')
  user.rowWith('曹磊', user.tickable)!.click()
  await user.press('done')
  await user.fill({ tzlr: '请阅' })
  await user.press('finish')
  await user.reply('您确定将此单据分发给选定的人员查看吗?', '是')
  await user.reply('分发成功！')
  expect(record.memo).toBe('已归档')
})

test('a step that is not confirmed saves no open row, and leaves the user on their tab', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelfeepay/Apply')
  await user.saveNew({})
  await user.sendOn()
  await user.openAsHandler(it, 'views/qelfeepay/Apply')
  await user.openTab('费用明细')
  await user.press('新增')
  await user.fill({ fee_dep: '市场部' })
  await user.openTab('基本信息')
  await user.press('termbtn')
  await user.reply('您确定结束此流程吗?', '否')
  expect(user.valueShown('appIdea')).toBe('')
  await user.press('termbtn')
  await user.reply('您确定结束此流程吗?', '是')
  await user.reply('办理成功！')
  expect(it.bodies('record/add')).toHaveLength(1)
})
