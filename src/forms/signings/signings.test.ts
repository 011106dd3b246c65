/*
 * Plays the distributor and chain signing pages on a test phone whose server answers can be
 * refused, lost or replaced. The tests check how the representative, the phone number and the
 * sub-distributor depend on one another, when the product lines come into being and who may change
 * them. An answer has to be set before the action that asks for it, and it stays in force until it
 * is set again, which is why many tests switch it between two picks.
 */
import { expect, test } from 'vitest'
import { waiting } from '../../../backend/server/workflow/instance'
import {
  fill,
  openAsHandler,
  openNew,
  openTab,
  pick,
  press,
  reply,
  save,
  saveNew,
  screenText,
  takeStep,
  valueShown,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

// The two pages ask different services, and the answers differ in shape: a list of rows, where
// nobody is an empty list, against one object, where nobody is a null cellphone.
test.each([
  ['qelsales', 'record/list', [], [{ mobile_phone: '13900000000' }]],
  [
    'sales',
    'WebAPI/api/Common/GetUserInfoBySatID',
    { cellphone: null, stationString: '' },
    { cellphone: '13900000000', stationString: '3026,0' },
  ],
])(
  'in %s a phone number stays until that of another representative is found',
  async (folder, lookup, nobody, holder) => {
    const it = await phone()
    await openNew(it, `views/${folder}/DistributorsSign`)
    await fill({ dep_station_name: '姜海燕', unit_name: folder === 'sales' ? '南京广济' : '仁和药店' })
    // Read before the picks, so that the last assertion can show that a change of representative
    // left the unit alone.
    const unit = valueShown('unit_name')
    it.setResponse(lookup, 'refuse')
    await pick('swdb', '韦国栋')
    expect(valueShown('sw_tel')).toBe('13800000026')
    // An answer that succeeds without finding a number must not blank the field either, just like
    // the refused one before it.
    it.setResponse(lookup, () => Response.json({ isSucceed: true, executedModel: nobody }))
    await pick('swdb', '姜海燕')
    expect(valueShown('sw_tel')).toBe('13800000026')
    it.setResponse(lookup, () => Response.json({ isSucceed: true, executedModel: holder }))
    await pick('swdb', '韦国栋')
    expect([valueShown('dep_station_name'), valueShown('sw_tel'), valueShown('unit_name')]).toEqual([
      expect.stringContaining('韦国栋'),
      '13900000000',
      unit,
    ])
  },
)

test.each([
  ['qelsales', 'record/list', '仁和药店'],
  ['sales', 'WebAPI/api/Common/GetUserInfoBySatID', '南京广济'],
])('in %s a representative whose look-up was lost is looked up again', async (folder, lookup, unit_name) => {
  const it = await phone()
  await openNew(it, `views/${folder}/DistributorsSign`)
  it.setResponse(lookup, 'lose')
  await pick('swdb', '姜海燕')
  // The service has to work again before 重试 is pressed, or the repeated look-up would be lost as
  // well. A unit is picked afterwards, which depends on the representative.
  it.setResponse(lookup, 'answer')
  await reply('没有取得商务代表的资料', '重试')
  expect(valueShown('sw_tel')).toBe('13800000026')
  await fill({ unit_name })
})

test('a distributor is offered the products of the applicant and of the representative, each once', async () => {
  const it = await phone()
  await openNew(it, 'views/qeljxsqy/Apply')
  // These six fields just need some content; what it says plays no part in the check.
  const typed = ['unit_frdb', 'unit_addr', 'jx_area', 'fee_pay_fs', 'cdhp_bl', 'ck_addr'].map((name) => [
    name,
    '有',
  ])
  await saveNew({ dep_station_name: '姜海燕', unit_name: '仁和药店', ...Object.fromEntries(typed) })
  await press('nextbtn')
  await reply('请填写签约产品明细！')
  // Answers by the post that was asked for: post 3001 gets 共有 and 岗位3001, post 3026 gets 共有 and
  // 岗位3026. The shared product has the same cp_id in both answers.
  it.setResponse('function/salesdata', ({ body }) => {
    const post = (body as { FucParms: { FieldValue: number }[] }).FucParms[0]?.FieldValue
    const executedModel = [
      { cp_id: 1, cp_jc: '共有' },
      { cp_id: post, cp_jc: `岗位${post}` },
    ]
    return Response.json({ isSucceed: true, executedModel })
  })
  await openTab('签约产品')
  await press('addchanp')
  await press('cppicker')
  // One unbroken string checks order and duplicates together. Lists joined without removing
  // duplicates would read 共有 岗位3001 共有 岗位3026 and would not match.
  expect(screenText()).toContain('共有 岗位3001 岗位3026')
})

test('the legacy signing keeps its sub-distributor only for the same posts, and creates its default lines once', async () => {
  const it = await phone()
  await openNew(it, 'views/sales/DistributorsSign')
  // Here the unit is picked first, so the choice of a representative afterwards empties it. The
  // next fill names the same representative again, and the unit stays.
  await fill({ unit_name: '仁和药店', dep_station_name: '姜海燕' })
  expect(valueShown('unit_name')).not.toContain('仁和药店')
  await fill({ unit_name: '南京广济', dep_station_name: '姜海燕' })
  await saveNew({ in_sp_caption: '广济签约', unit_frdb: '林志远' }, 'chanpinmingxibtn')
  expect(it.bodies('WebAPI/api/fxsqy/getfxsinfo')).toEqual([])
  // The second save must not create the default lines again. The first one made three, so deleting
  // one leaves two; a repeated creation would leave five.
  await saveNew({ jx_area: '南京' }, 'chanpinmingxibtn')
  await openTab('签约产品')
  await press('删除')
  expect(it.backend.tables.rows('oa_qy_dtl').map(({ goods_name }) => goods_name)).toEqual([
    '感冒灵颗粒',
    '板蓝根颗粒',
  ])
})

test.each(['lose', 'loseAnswer'] as const)(
  'the default lines of a legacy signing are created once, also if that was lost at first (%s)',
  async (mode) => {
    const it = await phone()
    await openNew(it, 'views/sales/DistributorsSign')
    const creation = 'WebAPI/api/fxsqy/GetCYSignPrdDetails'
    it.setResponse(creation, mode)
    await fill({ dep_station_name: '姜海燕', unit_name: '南京广济', unit_frdb: '林志远' })
    await saveNew({ in_sp_caption: '广济签约' }, 'chanpinmingxibtn')
    it.setResponse(creation, 'answer')
    // Moving on has to make up for the lost creation. Three rows then mean that it took effect
    // once: none would mean it was never repeated, six that it ran twice.
    await press('nextbtn')
    expect(stack.at(-1)?.path).toBe('views/workflow/nextstep')
    expect(it.backend.tables.rows('oa_qy_dtl')).toHaveLength(3)
  },
)

test('choosing the stored representative again keeps the sub-distributor, whose posts the server may not return', async () => {
  const it = await phone()
  await openNew(it, 'views/sales/DistributorsSign')
  await fill({ dep_station_name: '姜海燕', unit_name: '南京广济', unit_frdb: '林志远' })
  await saveNew({ in_sp_caption: '广济签约' }, 'chanpinmingxibtn')
  // Changes the stored row directly, so that the reopened request comes without the posts of its
  // representative. The same representative must then be recognised without comparing posts, while
  // another one still empties the unit.
  const request = it.backend.tables.rows('oa_qy')[0]!
  request.curUserStations = null
  await openNew(it, 'views/sales/DistributorsSign', { appO_Id: request.oa_qy_id, appid: 0 })
  await fill({ dep_station_name: '姜海燕' })
  expect(valueShown('unit_name')).toContain('南京广济')
  await fill({ dep_station_name: '韦国栋' })
  expect(valueShown('unit_name')).toBe('')
})

/**
 * Leaves a chain request saved but not sent, with no product rows. The first test below depends on
 * the rows being absent, the second on the request having been stored.
 */
async function savedChain() {
  const it = await phone()
  await openNew(it, 'views/qelkaqy/Apply')
  await saveNew({ flow_title: '续签', flow_archname: '浙江档案室', unit_name: '百姓缘', md_num: '120' })
  return it
}

test('a chain without products is rejected after the next step has been chosen', async () => {
  const it = await savedChain()
  await takeStep('nextbtn', { person: '王建国', says: '签约明细信息不能为空，请先录入相关数据！' })
  // The request still waits for the applicant, so the rejection came before anything moved on.
  expect(waiting(it.backend.flows.views.instances.at(-1)!)).toMatchObject([
    { person: { employee_name: '陈晓雯' } },
  ])
})

test('after a save the applicant can edit the products of a returned chain request', async () => {
  const it = await savedChain()
  // The opinions begin and end with the applicant, with an approver in between, which describes a
  // request that has come back.
  const executedModel = {
    flow_status_name: '审批中',
    flowIdeas: ['陈晓雯', '王建国', '陈晓雯'].map((approver_employee_name) => ({ approver_employee_name })),
    creator_employee_name: '陈晓雯',
    flow_title: '续签',
    flow_archno: 'DA01',
  }
  it.setResponse('flow/info', () => Response.json({ isSucceed: true, executedModel }))
  await openAsHandler(it, 'views/qelkaqy/Apply', 'qelkaqy/Apply')
  await openTab('签约明细')
  expect(screenText()).not.toContain('新增')
  // Until this save the products stay locked, even for the applicant. The save is what brings the
  // add button back.
  await save()
  expect(screenText()).toContain('新增')
})
