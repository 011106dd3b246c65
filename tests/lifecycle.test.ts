import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import {
  addRow,
  reply,
  fill,
  finishStep,
  openAsHandler,
  openNew,
  openTab,
  press,
  saveNew,
  screenText,
  sendOn,
  takeStep,
} from './forms'
import { answer, button, control, phone, type Phone } from './harness'
import { flowOf } from './requests'

/** A request's whole life cycle, in each generation and page set. Saves are tested beside each form. */

const sets = ['views', 'views_wf2']
const opinion = '同意"\\\'\n<b>'

test.each(sets)(
  'in %s a request goes through two approvers to its end, and is returned once',
  async (set) => {
    const it = await phone()
    const form = `${set}/qelwcsq/Apply`
    await openNew(it, form)
    // Real taps and keys, which fail if anything covers the control.
    await control('out_area').fill('杭州')
    await control('out_date').fill('2026-12-30')
    await control('out_memo').fill('拜访客户')
    await button('保存').click()
    await answer('保存数据成功')
    await control('nextbtn').click()
    await screen.getByRole('radio', { name: '王建国' }).click()
    await control('done').click()
    await answer('办理成功！')

    const request = await openAsHandler(it, form)
    await takeStep('backbtn', { person: '陈晓雯' })
    expect(request.status).toBe('退回')
    await openAsHandler(it, form, 'qelwcsq/Apply')
    await sendOn('王建国')

    await openAsHandler(it, form)
    await fill({ appIdea: opinion })
    await takeStep('nextbtn', { step: '省区经理审批', person: '周敏' })
    expect(it.bodies('flow/process').at(-1)).toMatchObject({ flow_commit: opinion, isagree: 'true' })

    await openAsHandler(it, form)
    await takeStep('overbtn')
    expect(request.status).toBe('结束')
  },
)

test.each(sets)('in %s a form without a button for the end is ended by its next step', async (set) => {
  const it = await phone()
  const version = flowOf(it.backend, `${set}/qeljksq/Apply`)!.version
  await openNew(it, `${set}/qeljksq/Apply`)
  await saveNew({ yj_memo: '预借会议场地费' })
  await addRow('借资明细', { yj_je: '800' })
  await sendOn()
  for (const [step] of version.stages.slice(1)) {
    await openAsHandler(it, `${set}/qeljksq/Apply`)
    await takeStep('nextbtn', { step: step?.actname, person: '' })
  }
  const request = await openAsHandler(it, `${set}/qeljksq/Apply`)
  await takeStep('nextbtn')
  expect(request.status).toBe('结束')
})

test.each(sets)('in %s a request goes on once all its countersigners have signed', async (set) => {
  const it = await phone()
  const form = `${set}/qelfyft/Apply`
  await openNew(it, form, {
    flow_versionid: it.backend.versions.find(({ name }) => name === '费用分摊会签')?.id,
  })
  await saveNew({ cw_period_name: '月', cw_budget_name: '浙江省区' })
  await sendOn('王建国')
  await openAsHandler(it, form)
  await takeStep('nextbtn', { step: '部门会签', person: ['周敏', '许文婷'] })

  await openAsHandler(it, form)
  await press('HqYesbtn')
  await reply('您确定同意会签?', '是')
  await reply('办理成功！')

  const request = await openAsHandler(it, form)
  await press('HqYesbtn')
  await reply('您确定同意会签?', '是')
  await finishStep({ step: '财务审批', person: '杨帆' })
  expect(request.tasks.map(({ person }) => person.employee_name)).toEqual([
    '陈晓雯',
    '王建国',
    '周敏',
    '许文婷',
    '杨帆',
  ])
})

/** Opens the leave request in a user's legacy to-do list. */
async function openToDo(it: Phone, set: string, name: string) {
  await it.signIn(name)
  it.open(`${set}/toberead`)
  await screen.getByRole('button', { name: '休假申请' }).first().click()
}

test.each(sets)('in %s a legacy request has the same life cycle', async (set) => {
  const it = await phone()
  await openNew(it, `${set}/xjsq/Apply`)
  await saveNew({ rest_lx: '病假', rest_start_date: '2026-12-28', rest_end_date: '2026-12-29' })
  await sendOn('王建国')
  await openToDo(it, set, 'A002')
  await takeStep('backbtn', { person: '陈晓雯' })
  await openToDo(it, set, 'A001')
  await sendOn('王建国')

  await openToDo(it, set, 'A002')
  await fill({ appIdea: opinion })
  await takeStep('nextbtn', { step: '人事审批', person: '李静' })
  await openToDo(it, set, 'A007')
  await openTab('办理情况')
  await expect.poll(screenText).toContain('<b>')
  await takeStep('overbtn')
  expect(it.backend.legacy.flows.instances.at(-1)?.status).toBe('结束')
})
