/*
 * Tests what happens to unsaved input when an approver returns or ends a request. `handling` saves
 * a probe form as the applicant, sends it on and reopens it as the first approver. The tests then
 * compare the stored record with the input before and after the step is confirmed, refused or lost
 * on the network.
 */
import { expect, test } from 'vitest'
import { waiting } from '../../../backend/server/workflow/instance'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { setPageSource } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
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
/**
 * Passes the checks although `place` is missing, because that field is hidden unless `kind` is 外出.
 */
const complete = { kind: '加班', hours: '3', reason: '盘点', memo: '' }

/** The form of a request that waits for its first approver, and its stored record. */
async function handling() {
  const it = await phone()
  // The probe form is not in the registry, so its path is answered here. Other paths still go to
  // `viewOf`, which the pages opened along the way need.
  setPageSource(async (path) => (path === 'views/probe/Apply' ? form['views/*/Apply'] : viewOf(path)))
  it.open('views/probe/Apply', { flow_versionid: 101 })
  await user.saveNew(complete)
  await user.sendOn()
  const record = it.backend.tables.rows('oa_hr_out').at(-1)!
  const request = it.backend.flows.views.instances.at(-1)!
  // The request now waits for someone else, so the test signs in as that person before opening it
  // from the to-do list.
  await it.signIn(waiting(request)[0]!.person.employee_no)
  it.open('views/probe/Apply', toDoExtras(it.backend, request))
  await user.settled()
  return { it, record }
}

// Each row breaks one check: an empty reason, 20 hours against a limit of 12, or 外出, which reveals
// the empty `place`. The first row also has a valid `memo`, which must not be saved on its own.
test.each([
  ['请填写原因', { reason: '', memo: '请补充' }],
  ['不能超过12小时！', { hours: '20' }],
  ['请填写地点', { kind: '外出' }],
])(
  'a return saves nothing that is refused with "%s", unless the user gives it up',
  async (error, entered) => {
    const { it, record } = await handling()
    const showsInput = () => Object.entries(entered).every(([name, value]) => user.valueShown(name) === value)
    await user.fill(entered)
    await user.takeStep('backbtn', { person: '', says: error })
    await user.reply('修改没有保存', '返回修改')
    // The one step counted is the applicant's own from `handling`, so the return has not been
    // sent.
    expect([it.bodies('flow/process').length, showsInput()]).toEqual([1, true])

    // Giving up the changes must not clear them yet: if the server then refuses the step, the user
    // still needs the input.
    it.setResponse('flow/process', 'refuse')
    await user.takeStep('backbtn', { person: '', says: error })
    await user.reply('修改没有保存', '放弃修改')
    await user.reply('服务器拒绝')
    expect(showsInput()).toBe(true)
    it.setResponse('flow/process', 'answer')
    await user.takeStep('backbtn', { person: '', says: error })
    await user.reply('修改没有保存', '放弃修改')
    await user.reply('办理成功！')
    // Even after the accepted return, the stored record is the one from before the edits.
    expect(record).toMatchObject(complete)
  },
)

test('a return saves all changes once it is confirmed', async () => {
  const { it, record } = await handling()
  await user.fill({ hours: '5', memo: '请补充' })
  await user.press('backbtn')
  // Pressing the button just opens the next step; nothing is stored until that is confirmed.
  expect(record).toMatchObject(complete)
  // The save comes before the step, so losing it must stop the return with a toast and leave the
  // user able to try again.
  it.setResponse('record/update', 'lose')
  await user.press('done')
  await user.settled()
  expect([shown.toast, shown.dialogs]).toEqual(['网络不给力，请稍后重试', []])

  it.setResponse('record/update', 'answer')
  await user.takeStep('backbtn', { person: '' })
  expect(record).toMatchObject({ hours: '5', memo: '请补充' })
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
  // After 否 the opinion is still shown and empty, on the tab where the user pressed the button.
  expect(user.valueShown('appIdea')).toBe('')
  await user.press('termbtn')
  await user.reply('您确定结束此流程吗?', '是')
  await user.reply('办理成功！')
  // Counted after both answers: 否 and 是 together led to a single add.
  expect(it.bodies('record/add')).toHaveLength(1)
})
