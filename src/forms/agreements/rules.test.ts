/*
 * Drives the agreement forms on a test phone and checks what they demand, what they send and which
 * parts they leave editable. Where a test needs an existing request, saved types one in through
 * the page and leaves that page open, while openIn has started put one on the backend and replaces
 * the answer about its state. Tests then change the stored row through agreementOf, or an answer
 * through setResponse, before they act on the page. The phone has to exist before any user step,
 * and the length of stack tells whether the form is still the top page.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/**
 * Holds no qy_rq and no xs_zkl1, so a test on a form that requires the signing date or the rate
 * has to add them itself.
 */
const chain = {
  flow_archname: '浙江档案室',
  flow_title: '明年的合作',
  client_name: '百姓缘大药房武林店',
  client_qy_man: '孙立',
  start_date: '2027-01-01',
  end_date: '2027-12-31',
  other_memo: '每季度对账一次',
}

/**
 * Takes the last row, so the agreement under test must be the newest one. Tests write into the
 * result with Object.assign and reopen the form, which works only while this is the table's own
 * object and not a copy.
 */
const agreementOf = ({ backend }: Phone) => backend.tables.rows('oa_client_qy').at(-1)!

/**
 * The given values win over those of chain because they are spread last. The saved form stays
 * open, so a caller can fill and press buttons at once.
 */
async function saved(folder: string, values: user.Values = {}) {
  const it = await phone()
  await user.openNew(it, `views/${folder}/Apply`)
  await user.saveNew({ ...chain, ...values })
  return it
}

/** A request that the server holds, with a plausible record and nothing typed. */
function started({ backend: { flows, versions, people } }: Phone, folder: string) {
  const cover = {
    flow_title: '合作',
    flow_fileno: '',
    flow_archno: 'DA01',
    flow_archname: '',
    flow_spman: '',
  }
  const { id } = versions.find((version) => version.folder === folder)!
  const applicant = people.find(({ employee_no }) => employee_no === 'A001')!
  const texts = 'client_name client_address client_fr client_qy_man client_jy_area'.split(' ')
  // Each name yields a pair for Party B and Party C: client_name becomes client_name and
  // client_name1. This way no text that a form may require of either party is empty.
  const parties = texts.flatMap((name) => [
    [name, '某'],
    [`${name}1`, '某'],
  ])
  return flows.views.start(
    id,
    cover,
    { ...Object.fromEntries(parties), start_date: '2027-01-01', end_date: '2027-12-31' },
    applicant,
  )
}

/**
 * Gives for each refusal the input that resolves it. Two messages lead to client_qy_man because
 * the forms word that check differently. Start and end are both 2027-01-01, so a period of a
 * single day has to be accepted.
 */
const valuesByMessage: Record<string, user.Values> = {
  '请选择档案室!': { flow_archname: '浙江档案室' },
  '请填写请示标题!': { flow_title: '合作' },
  '请填写乙方单位名称!': { client_name: '仁和药店' },
  '请填写乙方住所地!': { client_address: '杭州' },
  '请填写法人名称!': { client_fr: '钱明' },
  '请填写乙方授权代表名称!': { client_qy_man: '孙立' },
  '请填写乙方代表人名称!': { client_qy_man: '孙立' },
  '请填写丙方单位名称!': { client_name1: '仁和药店' },
  '请填写丙方住所地!': { client_address1: '杭州' },
  '请填写丙方法人名称!': { client_fr1: '李仁' },
  '请填写丙方授权代表名称!': { client_qy_man1: '何平' },
  '请填写协议开始周期!': { start_date: '2027-01-01' },
  '请填写协议结束周期!': { end_date: '2027-01-01' },
  '请填写协议签约日期!': { qy_rq: '2026-12-20' },
  '请填写付款日期!': { pay_rq: '月底' },
  '请填写经销区域!': { client_jy_area: '杭州' },
  '请填写其它约定!': { other_memo: '无' },
  '请填写年销售折扣率!': { xs_zkl1: '5' },
  '请填写税号!': { tax_no: '9133' },
  '请填写开户银行!': { bank_name: '工商银行' },
  '请填写帐号!': { bank_no: '1202' },
}

// The words stand in the order in which the form asks for them, and that order is tested too:
// qelqydkhqy wants the signing date between start and end, qelzglsqy before both.
test.each([
  [
    'qeljxshzqy',
    '乙方住所地 法人名称 乙方授权代表名称 协议开始周期 协议结束周期 付款日期 协议签约日期 经销区域 税号 开户银行 帐号',
  ],
  [
    'qelfxshzqy',
    '乙方住所地 法人名称 乙方授权代表名称 丙方单位名称 丙方住所地 丙方法人名称 丙方授权代表名称 协议开始周期 协议结束周期 经销区域',
  ],
  ['qelqydkhqy', '乙方代表人名称 协议开始周期 协议签约日期 协议结束周期 其它约定 年销售折扣率'],
  ['qelzglsqy', '乙方代表人名称 协议签约日期 协议开始周期 协议结束周期 其它约定 年销售折扣率'],
  ['qellshzsq2020', '协议开始周期 协议结束周期'],
])('%s requires %s and nothing else', async (folder, required) => {
  await user.openNew(await phone(), `views/${folder}/Apply`)
  // Emptied so that the message about the title has to appear; a title already present when the
  // page opens would skip that step.
  await user.fill({ flow_title: '' })
  const messages = `请示标题 乙方单位名称 ${required}`.split(' ').map((word) => `请填写${word}!`)
  // A save reports just the first check that fails, so each round answers one message, fills its
  // field and uncovers the next. For qellshzsq2020 that makes five rounds: archive room, title,
  // Party B, start and end.
  for (const message of ['请选择档案室!', ...messages]) {
    await user.press('saveinfobtn')
    await user.reply(message)
    await user.fill(valuesByMessage[message]!)
  }
  // Succeeds only if no further field is required, which covers the "nothing else" of the test's
  // name.
  await user.save()
})

// A typed 0 counts as missing in qelqydkhqy but is a valid rate in qelzglsqy, which does refuse
// the fraction 2.5.
test.each([
  ['qelqydkhqy', '0', '请填写年销售折扣率!'],
  ['qelzglsqy', '0', '保存数据成功'],
  ['qelzglsqy', '2.5', '年销售折扣率请填写整数!'],
])('%s with the typed rate %s shows %s', async (folder, xs_zkl1, message) => {
  await user.openNew(await phone(), `views/${folder}/Apply`)
  await user.fill({ ...chain, qy_rq: '2026-12-20', xs_zkl1 })
  await user.press('saveinfobtn')
  await user.reply(message)
})

test('a stored rate of 0 is not in the way of other changes', async () => {
  const it = await saved('qelzglsqy', { qy_rq: '2026-12-20', xs_zkl1: '0' })
  // Stores the number 0, so that the reopened form loads a number instead of typed text. A check
  // that takes 0 for an empty value would block the save below.
  Object.assign(agreementOf(it), { xs_zkl1: 0 })
  await user.openAsHandler(it, 'views/qelzglsqy/Apply', 'qelzglsqy/Apply')
  await user.save()
})

test('a save fails if any success flag of its response is false', async () => {
  const it = await saved('qelzglsqy2019')
  // The two spellings of the flag contradict each other, and the false one has to win. The dialog
  // must show errorMsgTxt, not the shorter errorMsg.
  const answer = { isSucceed: false, IsSucceed: true, errorMsg: '错误', errorMsgTxt: '协议已锁定' }
  it.setResponse('function/procedure', () => Response.json(answer))
  await user.fill({ other_memo: '半年对账一次' })
  await user.press('nextbtn')
  await user.reply('协议已锁定')
  expect(stack).toHaveLength(1)
})

test('what a form does not show goes back as it was read, and the check gets the stored kind', async () => {
  const it = await saved('qelxshzsq2019')
  // These values differ from what the form would send by itself. The kind is the clearest case:
  // this form creates 销售合作申请, but the stored 连锁合作申请 must survive the save and also be the kind
  // that the check asks about.
  const held = {
    qy_class: '连锁合作申请',
    pay_rq_id: 7,
    zx_xh: 3,
    client_name1: '仁和药店',
    qy_rq: null,
  }
  Object.assign(agreementOf(it), held, { qy_status: 2, cp_ids: '11,12', cp_names: null })
  await user.openAsHandler(it, 'views/qelxshzsq2019/Apply', 'qelxshzsq2019/Apply')
  await user.fill({ other_memo: '半年对账一次' })
  await user.press('nextbtn')

  const { FucParms } = it.bodies('function/procedure').at(-1) as { FucParms: Record<string, string>[] }
  // Drops the leading "in_" of each parameter, so in_pay_rq_id can be compared with the column
  // pay_rq_id.
  const sent = Object.fromEntries(
    FucParms.map(({ FieldName = '', FieldValue }) => [FieldName.slice(3), FieldValue]),
  )
  // The row has product keys but no names, and both fields are expected to go out empty; the
  // stored 11,12 is not kept.
  expect(sent).toMatchObject({ ...held, other_memo: '半年对账一次', cp_ids: '', cp_names: '' })
  expect(it.bodies('function/list')).toContainEqual({
    FuncName: 'getoaclientqycheck',
    FucParms: [
      { FieldName: 'in_oa_client_qy_id', DBType: 'interger', FieldValue: agreementOf(it).oa_client_qy_id },
      { FieldName: 'in_qy_class', DBType: 'varchar', FieldValue: '连锁合作申请' },
    ],
  })
})

test.each(['xs_zkl', 'xs_zkl1'])(
  'an emptied %s is saved as 0, and one that was never stored stays so',
  async (rate) => {
    const it = await saved('qelzglsqy2019', { [rate]: '5' })
    // Reads the raw JSON to tell the number 0 and null from quoted text. The quote after the name
    // keeps in_xs_zkl from matching in_xs_zkl1, and the pattern relies on the order FieldName,
    // DBType, FieldValue.
    const rateSent = () =>
      new RegExp(`"in_${rate}","DBType":"integer","FieldValue":([^}]*)`).exec(
        JSON.stringify(it.bodies('function/procedure').at(-1)),
      )?.[1]
    await user.fill({ [rate]: '' })
    await user.save()
    expect(rateSent()).toBe('0')

    // With null in the store and another field edited, the rate must go back as null. Turning each
    // empty rate into 0 would pass the first half of this test and fail here.
    Object.assign(agreementOf(it), { [rate]: null })
    await user.openAsHandler(it, 'views/qelzglsqy2019/Apply', 'qelzglsqy2019/Apply')
    await user.fill({ other_memo: '半年对账一次' })
    await user.save()
    expect(rateSent()).toBe('null')
  },
)

/**
 * Builds a successful answer whose rows are the verdicts, so that a test can vary the verdict
 * while the call itself succeeds.
 */
const verdicts = (executedModel: object[]) => () => Response.json({ isSucceed: true, executedModel })

test('an agreement is submitted only if the server check passes', async () => {
  // The agreement that the backend reports runs from January 1 of the current year to the end of
  // the next, so the new one gets its dates from the clock to overlap with it.
  const year = new Date().getFullYear()
  const it = await saved('qelzglsqy', {
    client_name: '康寿堂大药房城西店',
    start_date: `${year}-06-01`,
    qy_rq: `${year}-05-01`,
    xs_zkl1: '5',
  })
  // Four ways to be stopped: an overlapping agreement, a refused call, an answer without a
  // verdict, and a verdict of 0 without a memo, which needs a text of the form's own. Each must
  // leave the form on top.
  for (const [mode, message] of [
    ['answer', `康寿堂大药房城西店已有${year}-01-01至${year + 1}-12-31的直供连锁合作协议书`],
    ['refuse', '服务器拒绝'],
    [verdicts([]), '没有得到协议的检查结果'],
    [verdicts([{ out_result: '0', out_memo: null }]), '协议没有通过检查'],
  ] as const) {
    it.setResponse('function/list', mode)
    await user.press('nextbtn')
    await user.reply(message)
    expect(stack).toHaveLength(1)
  }
  // A result of 2 passes, here as a number and without a memo. The request then moves on, and a
  // second page joins the stack.
  it.setResponse('function/list', verdicts([{ out_result: 2 }]))
  await user.press('nextbtn')
  await expect.poll(() => stack.length).toBe(2)
})

test.each(['qelqydkhqy2019', 'qellshzsq2019'])(
  '%s needs an agreed amount before it is checked, and shows that list',
  async (folder) => {
    const it = await saved(folder)
    await user.press('nextbtn')
    await user.reply('请填写进货额约定')
    expect(user.visibleElements('[aria-selected=true]')[0]?.textContent).toBe('进货额约定')
    // The missing amount has to stop the form before it asks the server, so the name of the check
    // may not occur in any request.
    expect(JSON.stringify(it.sent)).not.toContain('getoaclientqycheck')
  },
)

test('a manager may type the name of Party B, which then is not the picked unit', async () => {
  const it = await phone({ account: 'A002' })
  await user.openNew(it, 'views_wf2/qelqydkhqy/Apply')
  await user.pick('zdmc', '仁和药店')
  // Typing over the picked name must also reset the key to 0; otherwise the record would show the
  // new name but still point to 仁和药店.
  await user.saveNew({ ...chain, client_name: '新开的药店', qy_rq: '2026-12-20', xs_zkl1: '5' })
  expect(agreementOf(it)).toMatchObject({ client_name: '新开的药店', client_id: 0 })
})

test('whether Party B may be typed is asked silently', async () => {
  const it = await phone()
  it.setResponse('function/procedure', 'lose')
  await user.openNew(it, 'views/qelqydkhqy/Apply')
  // One call proves that the question was asked and, although its answer got lost, not repeated.
  expect(it.bodies('function/procedure')).toHaveLength(1)
  expect(shown.toast).toBe('')
})

const totals = () =>
  user
    .visibleElements('.sums b')
    .map(({ textContent }) => textContent)
    .join(' ')

test('the totals of a sales plan begin at 0 and follow each change', async () => {
  await saved('qelxshzsq2019')
  await user.openTab('进货计划')
  expect(totals()).toBe('0 0 0 0 0')
  await user.addRow('进货计划', { cp_jc: '银黄颗粒', jh1: '1', jh2: '2', jh3: '3', jh4: '4' })
  await user.addRow('进货计划', { cp_jc: '板蓝根颗粒', jh1: '5', jh2: '5', jh3: '5', jh4: '5' })
  await user.editRow('进货计划', '银黄颗粒', { jh1: '11' })
  // After the edit the first quarter is 11 + 5 = 16, the others are 2 + 5, 3 + 5 and 4 + 5, and
  // the last figure is their sum, 40. Removing the first row leaves 5 in each quarter and 20 in
  // all.
  expect(totals()).toBe('16 7 8 9 40')
  user.visibleElements('.delbtn')[0]!.click()
  await expect.poll(totals).toBe('5 5 5 5 20')
})

test('only the applicant of a direct supply must leave a price with a discount', async () => {
  const it = await saved('qelzglsqy', { qy_rq: '2026-12-20', xs_zkl1: '5' })
  await user.sendOn()
  await user.openAsHandler(it, 'views/qelzglsqy/Apply')
  // This handler may empty the discount, and the second half of the test depends on it: the
  // applicant opens the same row and is refused for the value emptied here.
  await user.editRow('价格', '复方丹参片', { zk_j: '' })
  expect(user.screenText()).not.toMatch(/新增|删除/)

  await user.openAsHandler(it, 'views/qelzglsqy/Apply', 'qelzglsqy/Apply')
  await user.openTab('价格')
  await user.press('编辑')
  await user.submitRow()
  await user.reply('折扣价不能为空，请录入!')
})

/** Opens a request in a state, after these people have handled it. */
async function openIn(page: string, flow_status_name: string, handlers: string[] = []) {
  const it = await phone()
  const { instanceid, buzpkid } = started(it, page.split('/')[0]!)
  // The form gets its history from these entries, in the order of the handlers.
  const flowIdeas = handlers.map((approver_employee_name) => ({ approver_employee_name }))
  const executedModel = {
    flow_status_name,
    flowIdeas,
    creator_employee_name: '陈晓雯',
    flow_title: '合作',
    flow_archno: 'DA01',
  }
  // Replaces only the answer about the flow, so the state and the handlers come from the test
  // while the agreement itself is the one started above.
  it.setResponse('flow/info', () => Response.json({ isSucceed: true, executedModel }))
  it.open(`views/${page}`, { flow_instanceid: instanceid, buzPKID: buzpkid })
  await user.settled()
}

/**
 * Rows count as editable if the tab offers 新增, the record if its client_qy_man can be written. The
 * text must be read before the switch to 基本信息, which hides the tab. The result is "record rows",
 * one of the words, or an empty string.
 */
async function editableParts(tab: string) {
  await user.openTab(tab)
  const rows = user.screenText().includes('新增')
  await user.openTab('基本信息')
  const record = user.visibleElements('[name=client_qy_man]:read-write').length
  return [record && 'record', rows && 'rows'].filter(Boolean).join(' ')
}

/**
 * The applicant stands at both ends with another handler between, which is how a request looks
 * after it was returned.
 */
const cameBack = ['陈晓雯', '王建国', '陈晓雯']

// The same state acts differently by form and page: 结束 closes qeljxshzqy/Examine but leaves
// qelsglsqy/Apply open, and 强制结束 does the reverse for their Examine pages. A returned qelqydkhqy
// keeps its record closed on Examine only.
test.each([
  ['qeljxshzqy/Examine', '结束', [], '铺底货', ''],
  ['qeljxshzqy/Examine', '强制结束', [], '铺底货', 'record rows'],
  ['qelsglsqy/Apply', '结束', [], '进货计划', 'record rows'],
  ['qelsglsqy/Examine', '强制结束', [], '进货计划', ''],
  ['qelqydkhqy/Apply', '审批中', cameBack, '进货计划', 'record rows'],
  ['qelqydkhqy/Examine', '审批中', cameBack, '进货计划', 'rows'],
  ['qelqydkhqy2019/Examine', '审批中', [], '进货额约定', 'record rows'],
  ['qellshzsq2019/Examine', '审批中', [], '进货计划', 'record'],
])(
  '%s in the state %s after %j, with the tab %s, leaves editable: %s',
  async (page, status, handlers, tab, open) => {
    await openIn(page, status, handlers)
    expect(await editableParts(tab)).toBe(open)
  },
)

test.each([
  ['qelfxshzqy/Apply', '审批中'],
  ['qelfxshzqy/Examine', '结束'],
  ['qelzjfxshzqy/Apply', '强制结束'],
])('a save opens the rows of %s that came back and is %s', async (page, status) => {
  await openIn(page, status, cameBack)
  // Reading the state before the save matters: rows that were open from the start would otherwise
  // pass as opened by it.
  expect(await editableParts('库存金额')).toBe('record')
  await user.save()
  expect(await editableParts('库存金额')).toBe('record rows')
})
