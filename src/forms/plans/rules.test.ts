import { expect, test } from 'vitest'
import {
  fill,
  openAsHandler,
  openNew,
  openTab,
  photo,
  press,
  reply,
  save,
  saveNew,
  visibleElements,
  sendOn,
  takeStep,
  valueShown,
  type Values,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

const room = '人事档案室'

test.each<[module: string, button: string, message: string, input: Values]>([
  ['qelrbfjh', 'saveinfobtn', '请填写拜访日期！', {}],
  ['qelybfjh', 'saveinfobtn', '请填写拜访日期！', {}],
  ['qelzbfjh', 'saveinfobtn', '请选择拜访周期！', { d1: '市一医院' }],
  ['qelzxfjh', 'saveinfobtn', '请选择档案室!', { flow_title: '' }],
  ['qelzxfjh', 'saveinfobtn', '请填写请示标题!', { flow_title: '', flow_archname: room }],
  ['rbfjh', 'nextbtn', '请填写目拜访明细！', { jh_date: '2026-12-30' }],
  ['zbfjh', 'saveinfobtn', '请选择拜访周期！', { d1: '市一医院' }],
  ['zbfjh', 'nextbtn', '请先保存基本信息！', {}],
  ['zxfjh', 'saveinfobtn', '请选择档案室!', {}],
  ['zxfjh', 'saveinfobtn', '请填写请示标题!', { in_arch_name: room }],
  ['zxfjh', 'nextbtn', '请保存基本信息！', {}],
])('on a new %s, %s shows %s and saves nothing', async (module, button, message, input) => {
  const it = await phone()
  await openNew(it, `views/${module}/Apply`)
  await fill(input)
  await press(button)
  await reply(message)
  expect(it.sent.filter(({ service }) => /flow\/start$|addMainInfo$/.test(service))).toEqual([])
})

test.each([
  ['qelrbfjh', 'user/info', { employeeName: '陈晓雯' }, 'flow_title'],
  ['rbfjh', 'WebAPI/api/Common/GetMyInfo', { userChnName: '陈晓雯' }, 'in_sp_caption'],
])('a day chosen in %s before the applicant has loaded gets a title with their name', async (...row) => {
  const [module, service, executedModel, title] = row
  const it = await phone()
  const applicant = Promise.withResolvers<Response>()
  it.setResponse(service, () => applicant.promise)
  await openNew(it, `views/${module}/Apply`)
  await fill({ jh_date: '2026-12-30' })
  applicant.resolve(Response.json({ isSucceed: true, executedModel }))
  await expect.poll(() => valueShown(title)).toBe('陈晓雯日拜访问计划(2026-12-30)')
})

test('the applicant of a daily plan answers a return on its start page', async () => {
  await openNew(await phone(), 'views/qelrbfjh/Apply')
  await saveNew({ jh_date: '2026-12-30' })
  await fill({ appIdea: '已补充客户' })
  await press('nextbtn')
  expect(stack.at(-1)).toMatchObject({
    path: 'views/workflow/newnextstep',
    extras: { mcomment: '已补充客户' },
  })
})

test('co-visit plan photos use a fixed save type, whatever the flow specifies', async () => {
  const it = await phone()
  await openNew(it, 'views/qelzxfjh/Apply', { flow_attach_savetype: 2 })
  await saveNew({ flow_archname: room })
  await photo()
  const uploads = it.sent.filter(({ service }) => service.includes('upload'))
  expect(uploads).toMatchObject([{ body: { save_type: '1' } }])
})

test('the photo of a returned weekly plan can be replaced after a save', async () => {
  const it = await phone()
  const path = 'views/qelzbfjh/Apply'
  await openNew(it, path)
  await saveNew({ periodname: '至' })
  await photo()
  await sendOn()
  await openAsHandler(it, path)
  await takeStep('backbtn', { person: '' })
  expect((await openAsHandler(it, path, 'qelzbfjh/Apply')).status).toBe('审批中')
  await openTab('附件')
  expect(visibleElements('#imageuploader')).toEqual([])
  await save()
  expect(visibleElements('#imageuploader')).toHaveLength(1)
})

test('a weekly plan that was just saved on the legacy server has nothing to save before it is sent on', async () => {
  const it = await phone()
  await openNew(it, 'views/zbfjh/Apply')
  await saveNew({ periodName: '至' })
  await sendOn()
  expect(it.bodies('WebAPI/api/zbfjh/updateMainInfo')).toEqual([])
})
