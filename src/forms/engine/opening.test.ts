import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { fill, openNew, press, reply } from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'

test('a picker tapped before the applicant has loaded waits, then opens with their post', async () => {
  const it = await phone()
  const release = it.hold()
  await openNew(it, 'views/qelkhbfjl/Apply')
  await press('zdmc')
  expect(stack).toHaveLength(1)
  release()
  await expect.poll(() => stack.length).toBe(2)
  expect(Number(stack[1]!.extras.in_dep_station_id)).toBeGreaterThan(0)
})

test('a new form is usable before its number has loaded, and its save waits for that same number', async () => {
  const it = await phone()
  const number = Promise.withResolvers<Response>()
  it.setResponse('gWorkflowCommon/GetFlowFileNo', () => number.promise)
  await openNew(it, 'views/qelwcsq/Apply')
  await screen.getByLabelText('外出时间').fill('2026-12-30')
  await fill({ out_area: '宁波', out_memo: '拜访' })
  await press('saveinfobtn')
  expect(it.bodies('flow/start')).toEqual([])
  number.resolve(Response.json({ isSucceed: true, executedModel: 'WC-7' }))
  await reply('保存数据成功')
  expect(it.bodies('gWorkflowCommon/GetFlowFileNo')).toHaveLength(1)
  expect(it.bodies('flow/start')).toMatchObject([{ flow_fileno: 'WC-7' }])
  void goBack()
  await expect.poll(() => stack).toHaveLength(0)
})
