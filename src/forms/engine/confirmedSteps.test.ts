import { expect, test } from 'vitest'
import { waiting } from '../../../backend/server/workflow/instance'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { setPageSource } from '../../pages/pages'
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

/** The form of a request that waits for its first approver, and its stored record. */
async function handling(stored = {}) {
  const it = await phone()
  setPageSource(async (path) => (path === 'views/probe/Apply' ? form['views/*/Apply'] : viewOf(path)))
  it.open('views/probe/Apply', { flow_versionid: 101 })
  await user.saveNew(complete)
  await user.sendOn()
  const record = Object.assign(it.backend.tables.rows('oa_hr_out').at(-1)!, stored)
  const request = it.backend.flows.views.instances.at(-1)!
  await it.signIn(waiting(request)[0]!.person.employee_no)
  it.open('views/probe/Apply', toDoExtras(it.backend, request))
  await user.settled()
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
