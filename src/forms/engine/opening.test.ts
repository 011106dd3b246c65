/*
 * Opens request forms against a simulated backend and checks how they behave while answers are
 * outstanding or lost. The tests hold back or replace single responses, act on the form in the
 * meantime, and then look at the page stack, the text on screen or the bodies that were sent.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { fill, openNew, openTab, press, reply, saveNew, screenText } from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'

test('a picker tapped before the applicant has loaded waits, then opens with their post', async () => {
  const it = await phone()
  const release = it.hold()
  await openNew(it, 'views/qelkhbfjl/Apply')
  await press('zdmc')
  // Only the form itself is on the stack: the tap has been taken, but no picker may open while the
  // answers are held.
  expect(stack).toHaveLength(1)
  release()
  await expect.poll(() => stack.length).toBe(2)
  expect(Number(stack[1]!.extras.in_dep_station_id)).toBeGreaterThan(0)
})

test('a new form is usable before its number has loaded, and its save waits for that same number', async () => {
  const it = await phone()
  // The test settles this promise itself, so the number arrives only after the save button was
  // pressed.
  const number = Promise.withResolvers<Response>()
  it.setResponse('gWorkflowCommon/GetFlowFileNo', () => number.promise)
  await openNew(it, 'views/qelwcsq/Apply')
  await screen.getByLabelText('外出时间').fill('2026-12-30')
  await fill({ out_area: '宁波', out_memo: '拜访' })
  await press('saveinfobtn')
  expect(it.bodies('flow/start')).toEqual([])
  number.resolve(Response.json({ isSucceed: true, executedModel: 'WC-7' }))
  await reply('保存数据成功')
  // One call in total shows that the save waited for the number already under way instead of
  // asking for a second.
  expect(it.bodies('gWorkflowCommon/GetFlowFileNo')).toHaveLength(1)
  expect(it.bodies('flow/start')).toMatchObject([{ flow_fileno: 'WC-7' }])
  void goBack()
  await expect.poll(() => stack).toHaveLength(0)
})

test('the history is there from the first save on, and the log of a stored request: their tabs read them', async () => {
  const it = await phone()
  await openNew(it, 'views/qelwcsq/Apply')
  await saveNew({ out_area: '宁波', out_date: '2026-12-30', out_memo: '拜访' })
  it.setResponse('flow/info', 'lose')
  await openTab('审批')
  expect(screenText()).toContain('没有加载成功')
  it.setResponse('flow/info', 'answer')
  await press('重试')
  expect(screenText()).toContain('陈晓雯 申请人')

  await openNew(it, 'views/rbfjh/Apply')
  await saveNew({ jh_date: '2027-01-04', in_arch_name: '浙江档案室' })
  void goBack()
  await expect.poll(() => stack).toHaveLength(1)
  it.open('views/rbfjh/Apply', {
    appO_Id: it.backend.tables.rows('oa_day_visit_jh').at(-1)!.oa_day_visit_jh_id,
  })
  const log = 'WebAPI/api/UOL/GetBuzDataLog'
  // Opening the stored request may have read the log already, so only the increase caused by the
  // tab counts.
  const reads = it.bodies(log).length
  await openTab('审计情况')
  expect(it.bodies(log)).toHaveLength(reads + 1)
})
