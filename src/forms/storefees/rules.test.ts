/*
 * Drives the store fee pages through a test phone whose backend tables can be read and changed
 * directly. Two tables of expected errors, one for the record and one for its product line, serve
 * two purposes: walked in order they check validation, and merged they give the values of a valid
 * entry. Most tests open a saved record, act through the page, and then compare the stored row or
 * the request bodies. Some alter a stored row first, to imitate old data or another editor.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  fill,
  inReach,
  openAsHandler,
  openNew,
  openTab,
  photo,
  pick,
  picked,
  press,
  reply,
  save,
  saveNew,
  screenText,
  sendOn,
  submitRow,
  takeStep,
  valueShown,
  type Values,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

/** The expected validation errors in order, each with the values that fix it. */
type ExpectedErrors = [message: string, fix: Values][]

/**
 * Choosing the archive also blanks the title, so the next submission must report the title as
 * missing.
 */
const filing: ExpectedErrors = [
  ['请选择档案室!', { flow_archname: '浙江档案室', flow_title: '' }],
  ['请填写请示标题!', { flow_title: '门店费用' }],
]
const legacyFiling: ExpectedErrors = [
  ['请选择档案室!', { in_arch_name: '浙江档案室' }],
  ['请填写请示标题!', { in_sp_caption: '门店费用' }],
]
const store: ExpectedErrors = [['请填写终端名称!', { unit_name: '武林店' }]]
const dates: ExpectedErrors = [
  ['请填写活动开始日期!', { start_date: '2026-12-01' }],
  ['请填写活动结束日期!', { end_date: '2026-12-01' }],
]
const dealer: ExpectedErrors = [['请填写赠药折让经销商名称!', { discountunit_name: '仁和药店' }]]
const owner = (unit_lx: string): ExpectedErrors => [
  ['请填写费用所属人!', { fee_belong: picked('吴俊杰', { in_employee_name: '吴' }) }],
  ['连锁类型!', { unit_lx }],
]
const bank = (name = 'bank_name', holder = 'bank_kh_name', account = 'bank_code'): ExpectedErrors => [
  ['请填写开户银行名称!', { [name]: '工商银行' }],
  ['请填写开户名!', { [holder]: '百姓缘公司' }],
  ['请填写银行帐号!', { [account]: '0012' }],
]
const invoice: ExpectedErrors = [['请填写开票内容!', { bill_memo: '药品' }]]
const gifts = [...filing, ...store, ...dates, ...dealer, ...owner('连锁'), ...invoice]
/**
 * A store count of '0' passes its own required check, but the amount then becomes 0 × 0.7 = 0,
 * which counts as not filled in. That is why the amount error is fixed through the count: 3 × 0.7
 * = 2.1.
 */
const cooperation: ExpectedErrors = [
  ...filing,
  ['请填写终端名称!', { zdmc: '武林店' }],
  ['请填写合作开始时间!', { hzzq: '2027-01-01' }],
  ['请填写合作结束!', { hzzq_js: '2027-06-30' }],
  ['请填写进货渠道', { jhqd: '商业配送' }],
  ['请填写合作门店数量（家）', { hzmdsl: '0' }],
  ['请填写每门店费用（元/家）', { mjmdfy: '0.7' }],
  ['请填写金额', { hzmdsl: '3' }],
  ['请填写支付方式', { zffs: '对公打款' }],
]

/**
 * `satisfies` checks the entries but keeps the literal keys, from which `Module` is derived.
 * Annotating the constant as a `Record` would widen the keys to plain strings, and `ofLine` would
 * no longer have to cover each module.
 */
const ofRecord = {
  qelddrl: gifts,
  qelzydx: gifts,
  qeldxhddx: [
    ...filing,
    ...store,
    ...dates,
    ...owner('直供连锁'),
    ['请填写是否属于全国性连锁!', { ischain: '是' }],
    ['请填写是否含折扣折让!', { isdiscount: '对公打款' }],
    ...bank(),
    ...invoice,
    ['请填写打款厂家!', { bill_factory: '杭州分厂' }],
  ],
  qelwlhz: [
    ...cooperation,
    ['请填写店员奖励政策!', { jlzc: '每盒一元' }],
    ['请填写店员培训费用!', { dypxfy: '0' }],
    ['请填写驻店引流费用!', { zdylfy: '0' }],
  ],
  qelwldx: [...cooperation, ...bank('khh', 'khmc', 'khzh'), ['请填写兑现阶段', { dxjd: '首次' }]],
  zdfee: [...legacyFiling, ...store, ...bank(), ['请填写活动周期!', { start_date: '2026-12-01' }]],
  zdfee1: [...legacyFiling, ...store, ...bank(), ...dates],
} satisfies Record<string, ExpectedErrors>
type Module = keyof typeof ofRecord

const product = (name = 'cp_jc'): ExpectedErrors => [['产品规格不能为空，请选择!', { [name]: '银黄颗粒' }]]
const sales: ExpectedErrors = [...product(), ['动销量不能为空，请录入!', { zx_num: '0' }]]
const sponsored: ExpectedErrors = [...sales, ['赞助数量(元)不能为空，请录入!', { fee_je2: '0' }]]
const purchase: ExpectedErrors = [...product('cp_mc'), ['进购数量不能为空，请录入!', { jgsl: '50' }]]

const ofLine: Record<Module, ExpectedErrors> = {
  qelddrl: product(),
  qelzydx: product(),
  qeldxhddx: sponsored,
  qelwlhz: purchase,
  qelwldx: purchase,
  zdfee: [...sales, ['引爆奖不能为空，请录入!', { fee_je1: '360' }]],
  zdfee1: sponsored,
}

/**
 * Later fixes overwrite earlier ones for the same field, so the order of the errors matters here
 * too: `hzmdsl` ends as '3' rather than '0', and `flow_title` as '门店费用' rather than empty.
 */
const valuesFor = (validationErrors: ExpectedErrors): Values =>
  Object.assign({}, ...validationErrors.map(([, fix]) => fix))
/**
 * The result is the backend's live row, not a snapshot: tests assign to it to plant stored values,
 * and read it again after a save. At least one row must exist.
 */
const newestOf = (it: Phone, table: string) => it.backend.tables.rows(table).at(-1)!

/**
 * Each round submits, waits for exactly one message and then applies its fix. The last fix is not
 * submitted, so a caller that wants the entry stored has to submit once more.
 */
async function expectErrors(validationErrors: ExpectedErrors, submit: () => Promise<void>) {
  for (const [message, fix] of validationErrors) {
    await submit()
    await reply(message)
    await fill(fix)
  }
}

async function openSaved(module: Module) {
  const it = await phone()
  await openNew(it, `views/${module}/Apply`)
  await saveNew(valuesFor(ofRecord[module]))
  return it
}

async function beginLine() {
  await openTab('产品明细')
  await press('adddxfa')
}

// A missing, extra or reordered check breaks the sequence, because every submission must answer
// with the next message in the table. The final save and row submission show that nothing else is
// required.
test.for(Object.keys(ofRecord) as Module[])(
  '%s reports exactly its required fields, in order',
  async (module) => {
    await openNew(await phone(), `views/${module}/Apply`)
    await expectErrors(ofRecord[module], () => press('saveinfobtn'))
    await save()
    await beginLine()
    await expectErrors(ofLine[module], submitRow)
    await submitRow()
    // The add button comes back into reach once the line has been accepted and its form has
    // closed.
    await expect.poll(() => inReach('adddxfa')).toBeDefined()
  },
)

test.for([
  ['qelzydx', 'end_date', 'start_date'],
  ['qeldxhddx', 'end_date', 'start_date'],
  ['qelwlhz', 'hzzq_js', 'hzzq'],
] as const)('%s rejects a start after the end', async ([module, end, start]) => {
  await openNew(await phone(), `views/${module}/Apply`)
  await fill({ [end]: '2027-01-01', [start]: '2027-01-02' })
  await reply('结束日期不能小于开始日期！')
  // Only the start, which was typed last, is blanked; the end date stays as entered.
  expect([valueShown(start), valueShown(end)]).toEqual(['', '2027-01-01'])
})

test('a monthly fee keeps its figures when a line is edited, even one that was stored without a product', async () => {
  const it = await openSaved('qeldxhddx')
  await addRow('产品明细', valuesFor(sponsored))
  const line = newestOf(it, 'oa_xs_zdfee_dtl')
  // Imitates an old line without a product. The product is required in a new line, yet neither
  // save below complains about it.
  line.cp_jc = ''
  await openAsHandler(it, 'views/qeldxhddx/Apply', 'qeldxhddx/Apply')
  await openTab('产品明细')
  await press('编辑')
  await fill({ zx_num: '', fee_je2: '' })
  // Both buttons save the open line, too, and lead to what is missing in it.
  for (const [button, message, fix] of [
    ['saveinfobtn', '动销量不能为空，请录入!', { zx_num: '12' }],
    ['nextbtn', '赞助数量(元)不能为空，请录入!', { fee_je2: '30' }],
  ] as const) {
    await openTab('基本信息')
    await press(button)
    await reply(message)
    // The step page would be a second entry on the stack, so a length of 1 proves that the page
    // was not left.
    expect(stack).toHaveLength(1)
    await fill(fix)
  }
  await submitRow()
  expect(line).toMatchObject({ cp_jc: '', zx_num: '12', fee_je2: '30' })
})

test('changing the payment method clears the payee, and picking the same one does not', async () => {
  const it = await openSaved('qeldxhddx')
  // The record was saved with this same method, so choosing it again is no change and the account
  // must survive.
  await fill({ isdiscount: '对公打款' })
  expect(valueShown('bank_code')).toBe('0012')

  // A discount is paid through a dealer: the dealer becomes the one missing value, while the bank
  // details and the invoice text are emptied. The factory is kept, since it does not depend on the
  // method.
  await fill({ isdiscount: '折扣折让' })
  await expectErrors(dealer, () => press('saveinfobtn'))
  await save()
  expect(newestOf(it, 'oa_xs_zdfee')).toMatchObject({
    unit_name: '百姓缘大药房武林店',
    discountunit_name: '仁和药店',
    bank_name: '',
    bank_kh_name: '',
    bank_code: '',
    bill_memo: '',
    bill_factory: '杭州分厂',
  })

  // The third method requires the bank details again and drops the dealer with its key. The
  // invoice text is now optional, so the save passes with it empty.
  await fill({ isdiscount: '其他' })
  await expectErrors(bank(), () => press('saveinfobtn'))
  await save()
  expect(newestOf(it, 'oa_xs_zdfee')).toMatchObject({
    discountunit_name: '',
    discountunit_id: '',
    bill_memo: '',
  })
})

test('a display cooperation keeps its amount while a factor is empty, and needs lines to be submitted', async () => {
  const it = await openSaved('qelwlhz')
  // In floating point 3 × 0.7 falls just short of 2.1, so this exact match also shows that the
  // amount is rounded.
  expect(newestOf(it, 'oa_xs_wlzshz').je).toBe(2.1)
  await press('nextbtn')
  await reply('请填写申请明细后转下一步！')
  expect(stack).toHaveLength(1)
  await openTab('基本信息')
  // An empty factor must not count as 0, which would wipe out the amount already worked out.
  await fill({ mjmdfy: '' })
  expect(valueShown('je')).toBe('2.1')
  await fill({ mjmdfy: '200元' })
  await press('saveinfobtn')
  await reply('每门店费用（元/家）请填写数字!')
})

test('a display cooperation that was stored without its amount gets it when a factor is typed again', async () => {
  const it = await openSaved('qelwlhz')
  const record = newestOf(it, 'oa_xs_wlzshz')
  // Without a stored amount, only the typing below can supply one: 30 × 0.7 = 21. Clearing the
  // count afterwards keeps that 21, and the final count of 3 brings it back to 2.1.
  record.je = null
  await openAsHandler(it, 'views/qelwlhz/Apply', 'qelwlhz/Apply')
  await fill({ hzmdsl: '30' })
  await fill({ hzmdsl: '' })
  expect(valueShown('je')).toBe('21')
  await saveNew({ hzmdsl: '3' })
  expect(record.je).toBe(2.1)
})

test('a display fee that is paid as a discount keeps no bank account, not even a stored one', async () => {
  const it = await openSaved('qelwldx')
  const noAccount = { khh: '', khmc: '', khzh: '' }
  await saveNew({ zffs: '折扣折让' })
  expect(newestOf(it, 'oa_xs_wlzshzdx')).toMatchObject(noAccount)

  // Plants an account beside a stored discount. The payment method is not touched after reopening,
  // so only the clean-up on load can remove it.
  Object.assign(newestOf(it, 'oa_xs_wlzshzdx'), { khh: '工商银行', khmc: '百姓缘公司', khzh: '0012' })
  await openAsHandler(it, 'views/qelwldx/Apply')
  await save()
  expect(newestOf(it, 'oa_xs_wlzshzdx')).toMatchObject(noAccount)
})

test('bank details typed here are dropped if another editor has changed the payment to a discount', async () => {
  const it = await openSaved('qelwldx')
  const record = newestOf(it, 'oa_xs_wlzshzdx')
  // Changes the row behind the open form, which still shows a transfer. After the conflict is
  // answered with '继续保存', the stored method wins over the one not edited here, and the typed
  // '0013' goes with it.
  Object.assign(record, { zffs: '折扣折让', khh: '', khmc: '', khzh: '' })
  await fill({ khzh: '0013' })
  await press('saveinfobtn')
  await reply('单据已被他人修改', '继续保存')
  expect(record).toMatchObject({ zffs: '折扣折让', khh: '', khmc: '', khzh: '' })
})

test('a gift line starts with the quantity and the gift of the one before', async () => {
  const it = await openSaved('qelzydx')
  await addRow('产品明细', {
    cp_jc: '银黄颗粒',
    jlcp: '复方丹参片',
    jh_num: '240',
    zycp: '板蓝根颗粒',
    zy_num: '24',
    jlzc: '十赠一',
  })
  // The key has to be carried over along with the gift's name, or the second line would name one
  // product and point to another.
  const { zycp_id } = newestOf(it, 'oa_xs_rlfee_dtl')
  await addRow('产品明细', { cp_jc: '六味地黄丸' })
  // Only the quantity and the gift are inherited. The reward product falls back to its placeholder
  // with key 0, and the gift quantity and policy start blank.
  expect(newestOf(it, 'oa_xs_rlfee_dtl')).toMatchObject({
    cp_jc: '六味地黄丸',
    jh_num: '240',
    zycp: '板蓝根颗粒',
    zycp_id,
    jlcp: '请选择',
    jlcp_id: 0,
    zy_num: 0,
    jlzc: '',
  })
})

test('the approver of a purchase discount adds lines with a reward policy, which the next one keeps', async () => {
  const it = await openSaved('qelddrl')
  await sendOn()
  await openAsHandler(it, 'views/qelddrl/Apply')
  await addRow('产品明细', { cp_jc: '银黄颗粒', jlzc: '十赠一' })
  await addRow('产品明细', { cp_jc: '六味地黄丸' })
  // The second line was given no policy, so its value can only come from the line before.
  expect(it.backend.tables.rows('oa_xs_ddrl_dtl').map(({ jlzc }) => jlzc)).toEqual(['十赠一', '十赠一'])
})

test.for([
  ['qelddrl', true],
  ['qeldxhddx', true],
  ['qelzydx', false],
] as const)(
  '%s shows its related flows after its end, and accepts no more rows',
  async ([module, canSave]) => {
    const it = await openSaved(module)
    await openTab('相关流程')
    await pick('addflow', '休假申请')
    await sendOn()
    await openAsHandler(it, `views/${module}/Apply`)
    await takeStep('nextbtn', { step: '财务审批', person: '' })
    await openAsHandler(it, `views/${module}/Apply`)
    // Path and extras are noted while the task is still open, so that the same page can be
    // reopened after the flow has ended, this time with an empty to-do key.
    const { path, extras } = stack.at(-1)!
    await takeStep('overbtn')
    await it.signIn('A001')
    it.open(path, { ...extras, flow_todolistid: '' })
    await openTab('相关流程')
    await expect.poll(screenText).toContain('休假申请')
    await openTab('产品明细')
    expect(inReach('adddxfa')).toBeUndefined()
    await openTab('基本信息')
    // Only `qelzydx` loses its save button here, as its form is locked once the flow has ended;
    // adding lines is refused on all three.
    expect(!!inReach('saveinfobtn')).toBe(canSave)
  },
)

test('the approval page of an incentive award has its own message, and deletes a line by its key alone', async () => {
  const it = await openSaved('zdfee')
  await addRow('产品明细', valuesFor(ofLine.zdfee))
  const { oa_xs_zdfee_dtl_id } = newestOf(it, 'oa_xs_zdfee_dtl')
  await sendOn()
  await openAsHandler(it, 'views/zdfee/Apply')
  await openTab('产品明细')
  await press('删除')
  expect(it.bodies('WebAPI/api/zdfee/delfaInfo')).toEqual([{ oa_xs_zdfee_dtl_id }])
  await beginLine()
  // The approval page words the award error differently from the application page. The empty fix
  // ends the walk there, with the line left unsubmitted.
  await expectErrors([...sales, ['引爆奖励数量(元)不能为空，请录入!', {}]], submitRow)
})

test('an activity fee must be saved before submission, and stores its photos with the monthly fees', async () => {
  const it = await phone()
  await openNew(it, 'views/zdfee1/Apply')
  await press('nextbtn')
  await reply('请保存基本信息！')
  await saveNew(valuesFor(ofRecord.zdfee1))
  await photo()
  // The file kind is the one set in the form's definition, not its title.
  expect(it.bodies('WebAPI/api/Common/AddFile')).toMatchObject([
    { Form_ID: newestOf(it, 'oa_xs_zdfee').oa_xs_zdfee_id, Form_Type: '月度加提及陈列' },
  ])
})
