/*
 * Runs the legacy agreement forms against a simulated backend and compares the requests they send
 * with expected ones. `agreement` builds the first save, the second save and the row steps of one
 * form, and `testSaves` plays these entries by view. The tests after it walk through single forms
 * on a simulated phone: what stops a submission, when the department flag is requested, and what
 * an approver may change.
 */
import { expect, test } from 'vitest'
import {
  asText,
  fill,
  legacyModel,
  member,
  newest,
  openAsHandler,
  openNew,
  openTab,
  photo,
  pick,
  press,
  reply,
  saveNew,
  screenText,
  sendOn,
  stored,
  testSaves,
  type Entry,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

type Texts = Record<string, string>

const filing = { in_arch_name: '浙江档案室', in_sp_caption: '明年的合作' }
const dates = { start_date: '2027-01-01', end_date: '2027-12-31', qy_rq: '2026-12-20' }
const distributor = {
  client_name: '百姓缘大药房武林店',
  client_address: '杭州市武林路88号',
  client_fr: '钱明',
  client_qy_man: '孙立',
  ...dates,
  client_jy_area: '杭州市区',
  pay_rq: '每月25日前',
  pay_fs: '乙方电汇',
  other_memo: '每季度对账一次',
  tax_no: '91330100MA27',
  bank_name: '工商银行',
  bank_no: '0012020210',
}
const chain = { ...distributor, xs_zkl: '2', xs_zkl1: '0' }
const partyC = {
  client_name1: '仁和药店',
  client_address1: '杭州市文三路9号',
  client_fr1: '李仁',
  client_qy_man1: '何平',
}

/**
 * Without a name the key is 0, so `client_id1` is 0 for a distributor, whose texts have no
 * `client_name1`.
 */
const unit = (unit_name?: string) => (unit_name ? stored('xs_unit', 'unit_id', { unit_name }) : 0)
const oa_client_qy_id = newest('oa_client_qy')

/**
 * `suffix` ends the member names: '4' gives `SaveMainInfo4` and `UpdateMainInfo4`, '' gives
 * `SaveMainInfo`.
 */
function agreement(
  qy_class: string,
  suffix: string,
  filled: Texts,
  ...steps: NonNullable<Entry['steps']>
): Entry {
  // Party C, both rates and `zx_xh` are expected as empty strings unless `filled` has them, so
  // `filled` must be spread last: a chain sends `xs_zkl` as '2', a distributor as ''.
  const empty = [...Object.keys(partyC), 'xs_zkl', 'xs_zkl1', 'zx_xh'].map((name) => [name, ''])
  const model = legacyModel({
    ...filing,
    in_arch_code: stored('oa_arch', 'arch_code', { arch_name: '浙江档案室' }),
    oa_client_qy_id: 0,
    qy_class,
    client_id: unit(filled.client_name),
    client_id1: unit(filled.client_name1),
    pay_rq_id: 0,
    qy_status: 0,
    ...Object.fromEntries([
      ...empty,
      ...Object.entries(dates).map(([name, day]) => [`${name}_display`, day]),
    ]),
    ...filled,
  })
  // The second save repeats the model with the stored keys in place of the 0 that marks a new
  // agreement.
  const saved = { oa_client_qy_id, in_sp_id: newest('oa_client_qy', 'in_sp_id'), isNew: false }
  return {
    input: { ...filing, ...filled },
    expected: member(`qysq/SaveMainInfo${suffix}`, model),
    secondSave: member(`qysq/UpdateMainInfo${suffix}`, { ...model, ...saved }),
    steps: [...steps, () => photo()],
  }
}

const cp_jc = '复方丹参片'
const cp_id = stored('xs_cp', 'cp_id', { cp_jc })

/**
 * `extra` holds what the request must contain although the test never types it, such as the key of
 * the picked product.
 */
function addRow(tab: string, kind: string, input: Texts, extra: object = {}) {
  const row = { [`oa_client_qy_${kind}_id`]: 0, oa_client_qy_id, ...input, ...extra }
  return { addRow: tab, input, expected: member(`qysq/add${kind}Info`, row) }
}

/**
 * The member keeps the case of `kind` while the table is in lower case: 'JG' gives `updateJGInfo`
 * and `oa_client_qy_jg`. The row to open is found by its product name.
 */
function editRow(tab: string, kind: string, input: Texts) {
  const table = `oa_client_qy_${kind.toLowerCase()}`
  const row = { [`${table}_id`]: newest(table), oa_client_qy_id, cp_id, cp_jc, ...input }
  return { editRow: [tab, cp_jc] as const, input, expected: member(`qysq/update${kind}Info`, row) }
}

/**
 * The quarters add up to 0.1 + 0.2 + 0 + 40 = 40.3, which is expected where the form sums them.
 * Where the user types the total, it stays '' because `input` leaves it out.
 */
const plan = (year_jh: unknown) =>
  addRow(
    '进货计划',
    'jh',
    { cp_jc, jh1: '0.1', jh2: '0.2', jh3: '0', jh4: '40' },
    { cp_id: asText(cp_id), year_jh },
  )
const recommendation = addRow(
  '推荐奖励',
  'tj',
  { cp_jc, tj_level: '首推', jl_num: '1.5' },
  { cp_id: asText(cp_id) },
)
const price = editRow('价格', 'JG', { kp_dj: '15.5', zk_j: '' })
const stock = editRow('库存约定', 'kc', { kc_yd: '360' })
const discount = addRow('销售折扣', 'xszk', {
  hk_fs: '承兑',
  xkhh_num: '4',
  xszk7_num: '2.5',
  xszk30_num: '0',
})

testSaves({
  'qydkhqy/Apply': agreement('区县大客户合作协议书', '4', chain, plan(''), recommendation),
  'sglsqy/Apply': agreement('商供连锁合作协议书', '2', chain, plan(40.3), price),
  'zglsqy/Apply': agreement('直供连锁合作协议书', '3', chain, plan('')),
  'zjfxshzqy/Apply': agreement('浙江分销商合作协议书', '6', { ...distributor, ...partyC }, stock),
  'zjjxshzqy/Apply': agreement('浙江经销商合作协议书', '', distributor, discount),
})

/**
 * The page stack must still hold one page afterwards, which shows that the next step didn't open.
 */
async function stopsWith(message: string) {
  await press('nextbtn')
  await reply(message)
  expect(stack).toHaveLength(1)
}

// The obstacles are cleared one at a time, because each stop hides the ones behind it: first the
// save, then the photo, then the server's verdict.
test('an agreement is submitted once it is saved, has a photo and has passed the check', async () => {
  const it = await phone()
  await openNew(it, 'views/zglsqy/Apply')
  await stopsWith('请保存基本信息！')
  const year = new Date().getFullYear()
  await saveNew({
    ...filing,
    ...chain,
    client_name: '康寿堂大药房城西店',
    start_date: `${year}-06-01`,
    end_date: `${year}-12-31`,
  })
  await stopsWith('协议书照片未上传，请通过附件上传协议书照片！')
  await photo()
  await stopsWith('康寿堂大药房城西店已有')
  it.setResponse('WebAPI/api/crmCommon/GetOAClientQYCheck', 'refuse')
  await stopsWith('服务器拒绝')
})

// The activity is inserted straight into the backend, so the single expected request can only come
// from opening the stored record.
test('a stocking activity requests the flag of its department once it is stored', async () => {
  const it = await phone()
  const flagRequests = () => it.bodies('WebAPI/api/crmCommon/GetISZJbyDepID')
  await openNew(it, 'views/phhdqy/Apply')
  expect(flagRequests()).toEqual([])
  const { dep_id } = it.backend.people[0]!
  const { oa_client_qy_id } = it.backend.tables.insert('oa_client_qy', 'oa_client_qy_id', {
    qy_class: '铺货活动申请表',
    in_office_no: dep_id,
  })
  await openNew(it, 'views/phhdqy/Apply', { appO_Id: oa_client_qy_id })
  expect(flagRequests()).toEqual([{ dep_id }])
})

// Nothing awaits the flag request, hence the polling. Both requests must carry the department of
// A001, and `Number` lets the id arrive as text or as a number.
test("a contract requests the flag of its applicant's department, also when an approver opens it", async () => {
  const it = await phone()
  await openNew(it, 'views/zjfxshzqy/Apply')
  await saveNew({ ...filing, ...distributor, ...partyC })
  await photo()
  await sendOn('王建国')
  await openAsHandler(it, 'views/zjfxshzqy/Apply')
  const { dep_id } = it.backend.people.find(({ employee_no }) => employee_no === 'A001')!
  const flagRequests = () => it.bodies('WebAPI/api/crmCommon/GetISZJbyDepID') as Texts[]
  await expect.poll(() => flagRequests().map((body) => Number(body.dep_id))).toEqual([dep_id, dep_id])
})

// Both texts are emptied, yet the message names only the sales area. `subDistributorChecks` would
// stop at `client_fr1` first, so the approver's form has to use a different list.
test('an approver changes an agreement with their own terminals and checks, and can only forward it', async () => {
  const it = await phone()
  await openNew(it, 'views/zjfxshzqy/Apply')
  await saveNew({ ...filing, ...distributor, ...partyC })
  await photo()
  await sendOn('王建国')
  await openAsHandler(it, 'views/zjfxshzqy/Apply')
  expect(screenText()).not.toMatch(/退回|更多/)
  await pick('zdmc1', '甬江药店')
  await fill({ client_fr1: '', client_jy_area: '' })
  await press('saveinfobtn')
  await reply('请填写经销区域!')
  await openTab('库存约定')
  await press('删除')
  expect(it.backend.tables.rows('oa_client_qy_kc')).toHaveLength(2)
})
