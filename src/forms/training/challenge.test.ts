/*
 * Takes the challenge form through its flow, from the level lookup that may block it to the
 * superior who ends it. The tests switch single services to lost or refused answers and check that
 * nothing incomplete is saved.
 */
import { expect, test } from 'vitest'
import {
  fill,
  finishStep,
  openAsHandler,
  openNew,
  photo,
  press,
  reply,
  save,
  sendOn,
  takeStep,
  valueShown,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { shown } from '../../platform/dialogs'

const path = 'views/qelxygcg/Apply'

test.each([
  [-1, '有你正在闯关的流程'],
  [-2, '有你多个正在闯关的流程'],
  [-3, '还待人事专员审核'],
])('the result %i of the level lookup blocks a challenge', async (result, message) => {
  // A negative result leaves the form without a level, so the later save is turned down and no
  // flow starts.
  const it = await phone()
  const executedModel = [{ result, dtl_item_name: '第一关' }]
  it.setResponse('function/list2', () => Response.json({ isSucceed: true, executedModel }))
  await openNew(it, path)
  await reply(message)
  await press('saveinfobtn')
  await reply('闯关所在关卡不能为空！')
  expect(it.bodies('flow/start')).toEqual([])
})

test('a challenge is not saved before its stage and items have loaded, and a save fetches them again', async () => {
  const it = await phone()
  it.setResponse('function/list2', 'lose')
  it.setResponse('record/list', 'lose')
  await openNew(it, path)
  await fill({ hr_level_memo: '自己的目标' })
  // Only the stage can be fetched now, so the save still stops at the missing items. Once those
  // load too, the user's own text must have survived both fetches.
  it.setResponse('function/list2', 'answer')
  await press('saveinfobtn')
  await reply('目标和规则没有加载成功')
  it.setResponse('record/list', 'answer')
  await save()
  expect(it.backend.tables.rows('oa_hr_level')).toMatchObject([
    { hr_level_memo: '自己的目标', str2: '三个月内完成\n' },
  ])
})

test('a stage whose items the server refuses is taken on without them', async () => {
  const it = await phone()
  // A refusal is a definite answer and lets the save go on, unlike the lost response in the test
  // above, which blocks it.
  it.setResponse('record/list', 'refuse')
  await openNew(it, path)
  await save()
  expect(it.backend.tables.rows('oa_hr_level')).toMatchObject([{ hr_level_dtl_id: 4, str2: '' }])
})

test('the applicant confirms with an attachment, and the superior ends once targets are stored', async () => {
  const it = await phone()
  await openNew(it, path)
  await save()
  // The save before a step says nothing, or its message would cover the next page.
  await fill({ level_memo: '争取提前完成' })
  await press('nextbtn')
  expect(shown.dialogs).toEqual([])
  await finishStep({ person: '' })
  await openAsHandler(it, path)
  await sendOn()

  await openAsHandler(it, path)
  await press('nextbtn')
  await reply('请上传附件后转下一步！')
  await photo()
  await sendOn()

  const request = await openAsHandler(it, path)
  // The target is removed in the backend after the page has opened, so the refusal shows that
  // stored data counts.
  it.backend.tables.rows('oa_hr_level')[0]!.hr_level_memo = null
  await press('overbtn')
  await reply('请填写本关其他挑战目标保存后结束！')
  await openAsHandler(it, path)
  await fill({ hr_level_memo: '拓展两家连锁' })
  await save()
  await takeStep('overbtn')
  expect(request.status).toBe('结束')

  await it.signIn('A001')
  await openNew(it, path)
  await reply('还待人事专员审核')
  expect(valueShown('hr_level_dtl_name')).toBeUndefined()
})
