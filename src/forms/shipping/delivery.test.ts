/*
 * Drives the two commercial delivery pages against a simulated backend, from the first save to the
 * end of the workflow. The helpers build on each other: `saved` creates a request, `sendWithLine`
 * adds an order line and sends it on, and `atCommerce` takes it to the step where `ship` picks
 * batches. Tests then compare the request bodies, the stored rows and the screen. Several change
 * stored rows or set how a service answers before they reopen the page, because the form reads
 * both when it opens.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/**
 * The cast restores the pair type that `map` widens to an array.
 */
const [Apply, Examine] = ['Apply', 'Examine'].map(
  (page) => `views/commercialdelivery/CommercialDelivery${page}`,
) as [string, string]
const api = (path: string) => `WebAPI/api/${path}`
/**
 * The body of the latest request to a service, or undefined if there was none.
 */
const last = (it: Phone, path: string) => it.bodies(api(path)).at(-1)
/**
 * Returns the stored rows themselves, so a test can assign to them to prepare what the next
 * opening loads.
 */
const requests = (it: Phone) => it.backend.tables.rows('oa_fhd')

const basics = {
  unit_name: '仁和药店',
  fhd_no: 'HT-7',
  unit_address: '文三路 8 号',
  zxxh: '50000',
  in_sp_caption: '十二月发货',
  in_arch_name: '公司档案室',
}

/**
 * Leaves the page open on a saved request that has no lines yet.
 */
async function saved() {
  const it = await phone()
  await user.openNew(it, Apply)
  await user.saveNew(basics, 'fahuomingxibtn')
  return it
}

/**
 * Needs a saved request on screen. The line editor stays open after a line is submitted, so it is
 * closed before the request is sent on.
 */
async function sendWithLine() {
  await user.openTab('订货')
  await user.press('addchanp')
  await user.fill({ t_cp_name: '感冒灵颗粒', fh_sq_num: '14' })
  await user.submitRow()
  await user.press('concel')
  await user.sendOn('王建国')
}

/**
 * A given customer replaces the first one through a second save of the same request, before a line
 * exists. The page is then opened twice: by the first approver, who sends it to the clerk, and by
 * that clerk.
 */
async function atCommerce(clerk = '姜海燕', unit_name?: string) {
  const it = await saved()
  if (unit_name) await user.saveNew({ unit_name }, 'fahuomingxibtn')
  await sendWithLine()
  await user.openAsHandler(it, Examine)
  await user.sendOn(clerk)
  await user.openAsHandler(it, Examine)
  return it
}

/**
 * Needs the approval page open at the commerce step. It opens the shipment tab itself, so it can
 * follow a look at the totals.
 */
async function ship(lot: string, fact_num: string) {
  await user.openTab('发货')
  await user.press('addchanp')
  await user.press('cptym')
  // The stock arrives from a service, so the batch is awaited before it is ticked.
  await expect.poll(() => user.rowWith(lot, user.tickable)).toBeDefined()
  user.rowWith(lot, user.tickable)!.click()
  await user.fill({ fact_num })
  await user.press('done')
  await user.submitRow()
}

/**
 * Switches to the main tab, which stays open afterwards.
 */
async function total() {
  await user.openTab('基本信息')
  return user.valueShown('fh_je')
}

test('a request goes from its applicant through stock and batch selection to its end', async () => {
  const it = await saved()
  await user.photo()
  await sendWithLine()
  const { oa_fhd_id: id, unit_id, employee_id, in_office_no, in_dep_station_id } = requests(it)[0]!
  // The first save knows the customer by a code, 'KH' followed by the unit id, and has no payment
  // method yet.
  expect(last(it, 'ccd/SendGoodsApply')).toMatchObject({
    in_sp_id: id,
    unit_main_code: `KH${unit_id}`,
    fk_fs: '',
  })
  expect(last(it, 'WorkFlow/WorkFlowDeal')).toMatchObject({
    oaSPYJ: 'true',
    oaSPID: id,
    appOId: id,
    button: { buttonId: 6, isNewFlag: 0, appTitle: '十二月发货' },
  })

  // A stored total of 0 shows as empty, and an empty total sets no limit on the discount.
  requests(it)[0]!.fh_je = 0
  const { instanceid } = await user.openAsHandler(it, Examine)
  await user.fill({ discountprice: '5' })
  expect(user.valueShown('discountprice'), 'before there is a total').toBe('5')
  // The total is filled before the discount because the limit depends on it: 181 against 180
  // empties the field.
  await user.fill({
    hlyd: '60天',
    fh_je: '180',
    discountprice: '181',
    fh_address: '冷链仓',
    fk_fs: '承兑汇票',
  })
  expect(user.valueShown('discountprice'), 'more than the total').toBe('')
  await user.fill({ discountprice: '5' })
  await user.fill({ appIdea: '请尽快发货' })
  expect([user.inReach('saveinfobtn'), user.inReach('oaSPYJValue')]).toEqual([undefined, undefined])
  await user.openTab('发货')
  // Batches can't be added at the first approver's step.
  expect(user.inReach('addchanp')).toBeUndefined()
  await user.sendOn('姜海燕')
  const classId = (name: string) => it.backend.tables.find('pub_class', 'class_name', name)!.class_id
  // The backend numbers a customer's warehouses from the unit id; for unit 7 the second would be
  // 72.
  const targetposid = Number(unit_id) * 10 + 2
  // An exact comparison, so a field that is added or dropped fails here. The names listed at its
  // end must be sent as empty texts, and the caption sent is the contract number.
  expect(last(it, 'ccd/SendGoodsApply')).toEqual({
    in_sp_id: id,
    in_flaw_id: instanceid,
    in_makeman_id: employee_id,
    in_makeman_name: '陈晓雯',
    in_office_no,
    in_office_code: in_office_no,
    in_office_name: '浙江省区',
    in_dep_station_id,
    in_dep_station_name: '杭州销售代表',
    in_sp_caption: 'HT-7',
    in_apply_je: '180',
    in_arch_code: 'DA01',
    in_arch_name: '公司档案室',
    fileid: id,
    in_oa_fhd_id: id,
    in_fhd_no: 'HT-7',
    in_salesman_id: employee_id,
    in_salesman_main_code: 'A001',
    in_salesman_name: '陈晓雯',
    in_unit_main_code: `KH${unit_id}`,
    in_businesstype: classId('自营'),
    in_businesstype_name: '自营',
    in_fk_fs: '承兑汇票',
    in_hk_addi_daynum: classId('60天'),
    in_targetposid: targetposid,
    in_fh_address: '仁和药店冷链仓',
    in_fh_lxr: '马小兰',
    in_fh_lxr_phone: '13900001002',
    in_discountprice: '5',
    in_zxxh: '50000',
    ...Object.fromEntries(
      `in_memo in_fh_status_name in_fh_memo in_input_man_id in_fh_status in_sum_ysk in_ht_hkts in_cht_ysk in_c60_ysk
      in_c90_ysk in_flaw_add_lx_id in_assistant_lx In_sp_file_id in_sp_file_lx in_file_no in_select_employeeid
      in_select_employee in_fee In_urgent_flag in_secret_flag in_unit_id in_unit_name`
        .split(/\s+/)
        .map((name) => [name, '']),
    ),
  })
  expect(last(it, 'WorkFlow/WorkFlowDeal')).toMatchObject({
    button: { appIdea: '请尽快发货', promptContent: '' },
  })

  // The agreement's name is looked up from its stored id after the page opens, hence the wait.
  await user.openAsHandler(it, Examine)
  await expect.poll(() => user.valueShown('hlyd')).toBe('60天')
  await ship('260101', '10')
  // Opening the batch editor hands the delivery over to the ERP system, with the ids chosen by the
  // first approver.
  expect(last(it, 'ccd/SendGoodsApprove')).toEqual({
    vsalesid: id,
    vcustomerid: `KH${unit_id}`,
    vbusinesstype: classId('自营'),
    vhk_addi_daynum: classId('60天'),
    vtargetposid: targetposid,
    vemployeeno: 'A001',
    vinputemployeeno: it.backend.people.find(({ employee_no }) => employee_no === 'A026')!.employee_id,
    vdiscountprice: '5',
  })
  // The stock is asked for under the prefix 'YK', whereas the hand-over uses 'KH'.
  expect(last(it, 'ccd/GetDingHuoDetails4Approve')).toEqual({ sp_id: id, ykVcustomerid: `YK${unit_id}` })
  // Many values are sent twice, under the stored column's name and under the name that the stock
  // list uses. The quantity stays text, as typed, while price and stock are numbers.
  expect(last(it, 'ccd/FactFaHuoDetailsAdd')).toEqual({
    oa_fhd_fact_dtl_id: 0,
    oa_fhd_id: id,
    vsalesid: id,
    vcustomid: unit_id,
    vcustomname: '仁和药店',
    goods_id: it.backend.tables.rows('xs_cp')[0]!.cp_id,
    goodsname: '感冒灵颗粒',
    vgoodsname: '感冒灵颗粒',
    vgoodsname_2: '感冒灵颗粒',
    goodstype: '10g*9袋',
    vpackname: '10g*9袋',
    packingsize: 200,
    goodsunit: '盒',
    vgoodsunit: '盒',
    lot_no: '260101',
    vlotno: '260101',
    batch_no: 'PC1001',
    vbatchno: 'PC1001',
    pos_no: 'A-1-1',
    vposno: 'A-1-1',
    fact_num: '10',
    fact_fh_dj: 12.8,
    vdj: 12.8,
    t_kxkc: 800,
    vnum: 800,
    vstorageid: 1,
    vgoodsid: 5001,
    vgoodsdtlid: 6001,
    vlotid: 7001,
    vbatchid: 8001,
    vposid: 9001,
    vgoodsstatusid: 1,
    goodsdtlid: 0,
    lot_id: 0,
    batch_id: 0,
    posid: '',
  })
  await ship('260102', '4')
  // The discount of 5 comes off each line: 10 × 12.8 - 5 = 123 and 4 × 12.8 - 5 = 46.2, together
  // 169.2.
  expect(await total()).toBe('169.2')
  await user.sendOn()

  // Later approvers don't see the batches, but their total.
  const instance = await user.openAsHandler(it, Examine)
  expect(await total()).toBe('169.2')
  await user.openTab('发货')
  expect(user.screenText()).not.toContain('260101')
  await user.openTab('附件信息')
  // The applicant's photo is still attached at this step.
  expect(user.visibleElements('.downfile')).toHaveLength(1)
  await user.openTab('审计情况')
  expect(user.screenText()).toContain('陈晓雯 新增')
  await user.takeStep('overbtn')
  // The total calculated from the batches is stored as a number, unlike a typed one, which stays
  // text.
  expect([instance.status, requests(it)]).toMatchObject(['结束', [{ fh_je: 169.2, unit_name: '仁和药店' }]])
})

// The two customers are offered different lots of the same product.
test.each([
  ['仁和药店', ['260101', '260102']],
  ['同春药店', ['260103', '260104']],
])('%s gets the ordered goods from the warehouse that supplies it', async (unit_name, lots) => {
  const it = await atCommerce(undefined, unit_name)
  await user.openTab('发货')
  await user.press('addchanp')
  await user.press('cptym')
  // The whole list is compared, so a lot from the other warehouse would fail the test.
  await expect
    .poll(() => user.screenText().match(/\S+ \S+ 批号 \d+/g))
    .toEqual(lots.map((lot) => `感冒灵颗粒 10g*9袋 批号 ${lot}`))
  expect(requests(it)).toMatchObject([{ unit_name }])
})

test('a first save whose response was lost creates one request', async () => {
  const it = await saved()
  await user.openNew(it, Apply)
  await user.fill({ ...basics, fhd_no: 'HT-8' })
  // The backend carries out the save, but the page doesn't learn of it.
  it.setResponse('*', 'loseAnswer')
  await user.press('fahuomingxibtn')
  it.setResponse('*', 'answer')
  await user.saveNew({ fhd_no: 'HT-9' }, 'fahuomingxibtn')
  // The retry changed the request that the lost answer had created: HT-8 became HT-9 and no third
  // row appeared.
  expect(requests(it).map(({ fhd_no }) => fhd_no)).toEqual(['HT-7', 'HT-9'])
})

// Here the save itself is lost, first with every service down and then with just the save service.
// The existing request has the same values, so matching by values alone would overwrite it.
test('an older request with equal values is not taken for the one whose save was lost', async () => {
  const it = await saved()
  await user.openNew(it, Apply)
  await user.fill(basics)
  for (const lost of ['*', api('ccd/SendGoodsApply')]) {
    it.setResponse(lost, 'lose')
    await user.press('fahuomingxibtn')
    expect(shown.toast).toBe('网络不给力，请稍后重试')
    it.setResponse('*', 'answer')
  }
  // A response set for one path outlasts a change of '*', so it has to be reset by its own path.
  it.setResponse(api('ccd/SendGoodsApply'), 'answer')
  await user.save('fahuomingxibtn')
  expect(requests(it)).toHaveLength(2)
})

test('a new request requires lines, an address and figures in range', async () => {
  const it = await phone()
  await user.openNew(it, Apply)
  await user.press('nextbtn')
  // Before the first save the step is refused with the same message as for a saved request without
  // lines.
  await user.reply('请填写订货明细！')
  // Two faults at once: the empty address is named first, then the figure just above the limit of
  // 999999999.99.
  await user.fill({ ...basics, unit_address: '', zxxh: '1000000000' })
  await user.press('fahuomingxibtn')
  await user.reply('收货地址不能为空！')
  await user.fill({ unit_address: '文三路' })
  await user.press('fahuomingxibtn')
  await user.reply('999999999.99')
  await user.saveNew({ zxxh: '999999999.99' }, 'fahuomingxibtn')
  await user.press('nextbtn')
  await user.reply('请填写订货明细！')
})

test('a line needs a picked batch and a confirmed hand-over to the ERP system', async () => {
  const it = await atCommerce()
  await user.openTab('发货')
  // If the hand-over gets no answer, the batch editor doesn't open.
  it.setResponse(api('ccd/SendGoodsApprove'), 'lose')
  await user.press('addchanp')
  expect(user.inReach('cptym')).toBeUndefined()
  it.setResponse(api('ccd/SendGoodsApprove'), 'answer')
  // The line is stored although its answer is lost, and it still counts: 10 × 12.8 = 128.
  it.setResponse(api('ccd/FactFaHuoDetailsAdd'), 'loseAnswer')
  await ship('260101', '10')
  expect(await total()).toBe('128')
  await user.openTab('发货')
  await user.press('addchanp')
  // Submitting without a picked batch is refused.
  await user.submitRow()
  await user.reply('请选择发货明细！')
  await user.press('concel')

  it.setResponse(api('ccd/FactFaHuoDetailsDel'), 'refuse')
  await user.press('删除')
  await user.reply('服务器拒绝')
  // A refused deletion leaves the stored line in place.
  expect(it.backend.tables.rows('oa_fhd_fact_dtl')).toHaveLength(1)
  it.setResponse(api('ccd/FactFaHuoDetailsDel'), 'answer')
  await user.press('删除')
  expect(user.screenText()).not.toContain('260101')
  expect(await total(), 'the last line leaves its total').toBe('128')
})

// Both batches share a lot number, so the lot can't tell the form which of them was stored.
test('a batch that replaces another of the same lot after a lost answer is the one that is stored', async () => {
  const it = await atCommerce()
  const others =
    `goodstype packingsize goodsunit vbatchno vstorageid vgoodsid vgoodsdtlid vgoodsunit vlotid vposid
    vpackname vgoodsname_2 vgoodastatusid`.split(/\s+/)
  // Fields that don't matter here are filled with 1; the batches differ in stock, batch id and
  // position.
  const batch = {
    ...Object.fromEntries(others.map((name) => [name, 1])),
    goodsid: 1,
    vgoodsname: '感冒灵颗粒',
    vlotno: '260101',
    vdj: 12.8,
    fact_num: 10,
  }
  const stock = [800, 300].map((vnum) => ({ ...batch, vnum, vbatchid: vnum, vposno: `A-${vnum}` }))
  it.setResponse(api('ccd/GetDingHuoDetails4Approve'), () => Response.json(stock))
  await user.openTab('发货')
  await user.press('addchanp')
  await user.fill({ goodsname: '库存 800' })
  // Reading the lines back is cut off too, so the form can't find out that the first batch was
  // stored.
  for (const service of ['FactFaHuoDetailsAdd', 'GetOAFhdFactMdInfoByID'])
    it.setResponse(api(`ccd/${service}`), 'loseAnswer')
  await user.submitRow()
  for (const service of ['FactFaHuoDetailsAdd', 'GetOAFhdFactMdInfoByID'])
    it.setResponse(api(`ccd/${service}`), 'answer')
  await user.fill({ goodsname: '库存 300' })
  await user.submitRow()
  // The second submit must replace the first batch, not add a row beside it.
  expect(it.backend.tables.rows('oa_fhd_fact_dtl')).toMatchObject([{ pos_no: 'A-300' }])
})

/**
 * The total is read first because that opens the tab on which the discount is shown.
 */
const amounts = async () => [await total(), user.valueShown('discountprice')]

test('a discount stays while batches are picked, and a step names one that they do not cover', async () => {
  const it = await atCommerce()
  // The stored discount of 200 is below the typed total of 1000, but not below the first batch.
  Object.assign(requests(it)[0]!, { fh_je: 1000, discountprice: 200 })
  await user.openAsHandler(it, Examine)
  await ship('260101', '10')
  // 10 × 12.8 - 200 = -72; the discount is kept so that the user can see what is wrong.
  expect(await amounts()).toEqual(['-72', '200'])
  await user.press('nextbtn')
  await user.reply('折扣')
  await ship('260102', '60')
  // The second line adds 60 × 12.8 - 200 = 568, and -72 + 568 = 496.
  expect(await amounts(), 'taken off each line').toEqual(['496', '200'])
  // The earlier message must disappear as soon as the lines cover the discount.
  expect(user.screenText()).not.toContain('已超过明细的金额')
  await user.sendOn()
  await user.openAsHandler(it, Examine)
  await user.takeStep('overbtn')
  expect(requests(it)).toMatchObject([{ fh_je: 496, discountprice: 200 }])
})

test('opening a request changes neither its discount nor its total', async () => {
  const it = await atCommerce()
  await ship('260101', '20')
  await user.openTab('基本信息')
  await user.fill({ discountprice: '200' })
  // 20 × 12.8 = 256, less 200.
  expect(await amounts()).toEqual(['56', '200'])
  await user.sendOn()
  await user.openAsHandler(it, Examine)
  expect(await amounts()).toEqual(['56', '200'])
  await user.fill({ discountprice: '150' })
  // The new discount is taken from the 256 of the lines, not from the shown 56, which it exceeds.
  expect(await amounts(), 'a discount within the sum of the lines').toEqual(['106', '150'])

  // Neither stored total is what the lines give, 256 - 200 = 56, so a new discount leaves it
  // alone.
  for (const typed of [0, '50.00']) {
    requests(it)[0]!.fh_je = typed
    await user.openAsHandler(it, Examine)
    await user.fill({ discountprice: '190' })
    expect(await amounts(), 'a typed total').toEqual([typed || '', '190'])
  }
  await user.takeStep('overbtn')
  expect(requests(it)).toMatchObject([{ fh_je: '50.00', discountprice: '190' }])
})

test('batches that were picked on an earlier visit set the total, until another is typed', async () => {
  const it = await atCommerce()
  await ship('260101', '10')
  // The stored total is changed behind the form's back; the clerk's next visit replaces it with
  // 128 from the batch.
  requests(it)[0]!.fh_je = 180
  await user.openAsHandler(it, Examine)
  expect(await total()).toBe('128')
  // Typed after the lines have loaded, 130 wins and is saved as text.
  await user.fill({ fh_je: '130' })
  await user.sendOn()
  expect(requests(it)).toMatchObject([{ fh_je: '130' }])
})

test('a discount that is no number leaves the total alone, and is named before the batches go on', async () => {
  const it = await atCommerce()
  // With an unreadable discount no total can be calculated, so the stored 180 stays when a batch
  // is added.
  Object.assign(requests(it)[0]!, { fh_je: 180, discountprice: '约5元' })
  await user.openAsHandler(it, Examine)
  await ship('260101', '10')
  expect(await amounts()).toEqual(['180', '约5元'])
  await user.press('nextbtn')
  await user.reply('折扣数量(元)（元）请填写数字!')
  await user.fill({ discountprice: '5' })
  // A readable discount brings the calculation back: 128 - 5 = 123.
  expect(await amounts()).toEqual(['123', '5'])
})

test('a request whose lines and attachments come as null has none', async () => {
  const it = await saved()
  await sendWithLine()
  // A null answer must count as an empty list, not as a failed load, or sending on would be
  // blocked.
  for (const list of ['ccd/GetOAFhdFactMdInfoByID', 'SendGoods/GetFileInfoById'])
    it.setResponse(api(list), () => Response.json(null))
  await user.openAsHandler(it, Examine)
  await user.openTab('附件信息')
  expect(user.screenText()).not.toContain('没有加载成功')
  await user.sendOn('姜海燕')
})

test('a clerk unknown to the ERP system sees a message', async () => {
  const it = await atCommerce('韦国栋')
  // The name of the step counts, whether or not the answer has a success flag.
  it.setResponse(api('WorkFlow/GetWorkflowNodeInfo'), () =>
    Response.json({ executedModel: { nodeName: '商务科审批' } }),
  )
  await user.openAsHandler(it, Examine)
  await user.openTab('发货')
  await user.press('addchanp')
  await user.reply('输入人未在英克系统配置，请联系系统管理员!')
  // Despite the message the batch editor opens, unlike after a lost hand-over.
  expect(user.inReach('cptym')).toBeDefined()
})

test('no workflow action is sent before the lines have loaded and the save has succeeded', async () => {
  const it = await atCommerce()
  // The discount exceeds the total by 1 and the agreement id is unknown. Opening the page keeps
  // the discount as stored and shows no agreement.
  Object.assign(requests(it)[0]!, { fh_je: 100, discountprice: 101, hk_addi_daynum: 7 })
  it.setResponse(api('ccd/GetOAFhdFactMdInfoByID'), 'lose')
  await user.openAsHandler(it, Examine)
  expect([user.valueShown('discountprice'), user.valueShown('hlyd')]).toEqual(['101', ''])
  await user.fill({ discountprice: '100' })
  // The amounts are valid by now, so what stops the action is the list that failed to load.
  await user.press('nextbtn')
  await user.reply('明细没有加载成功')

  it.setResponse(api('ccd/GetOAFhdFactMdInfoByID'), 'answer')
  it.setResponse(api('ccd/SendGoodsApply'), 'refuse')
  await user.takeStep('nextbtn', { person: '', says: '保存主单信息失败' })
  // The two sends made on the way to the commerce step; the refused save added none.
  expect(it.bodies(api('WorkFlow/WorkFlowDeal'))).toHaveLength(2)
  // Not awaited, because leaving waits for the answer to the question that follows.
  void goBack()
  await user.reply('还有内容没有保存', '继续填写')
  await user.openTab('基本信息')
  expect(user.valueShown('discountprice')).toBe('100')
})

test('a change of the delivery is asked about when an approver leaves, with or without an opinion', async () => {
  const it = await saved()
  await sendWithLine()
  await user.openAsHandler(it, Examine)
  await user.fill({ fk_fs: '现金', appIdea: '尽快发货' })
  void goBack()
  await user.reply('还有内容没有保存', '放弃')
  // Discarding closes the page and leaves no dialog behind.
  expect([stack.length, shown.dialogs]).toEqual([0, []])
})

test('a read-only viewer can add files, but gets neither workflow actions nor batches', async () => {
  const it = await atCommerce()
  await user.photo()
  await ship('260101', '10')
  // Empties the page stack but keeps the page's parameters, so the same request can be reopened
  // read-only.
  const { extras } = stack.splice(0)[0]!
  it.open(Examine, { ...extras, viewflag: false })
  await user.openTab('发货')
  expect([user.inReach('addchanp'), user.inReach('nextbtn')]).toEqual([undefined, undefined])
  expect(user.screenText()).not.toContain('260101')
  await user.openTab('基本信息')
  expect(user.visibleElements('[name=discountprice]:read-write')).toEqual([])
  await user.photo()
  // The files come in the order they were added: the clerk's, then the viewer's. Just the viewer's
  // own has a delete icon.
  const [theirs, own] = user.visibleElements('.downfile').map((file) => file.innerText)
  expect(theirs).toBeDefined()
  expect(user.visibleElements('.qel-icon-trash').map((icon) => icon.ariaLabel)).toEqual([`删除${own}`])
})

test('a photo is registered once under its path, and is deleted by its id', async () => {
  const it = await saved()
  // The file is registered although the answer is lost; the exact list below shows that it isn't
  // sent a second time.
  it.setResponse(api('SendGoods/savefileInfo'), 'loseAnswer')
  await user.photo()
  const { file_id, file_realname } = it.backend.files.list().at(-1)!
  expect(it.bodies(api('SendGoods/savefileInfo'))).toEqual([
    {
      oa_fhd_id: requests(it)[0]!.oa_fhd_id,
      file_name: String(file_id),
      file_ClientType: 1,
      file_realname,
      file_url: '/office/first/webapi/Upload/SendGoods',
    },
  ])
  await user.press(file_realname)
  // Pressing the name downloads the file by the id under which it was uploaded.
  await expect.poll(() => it.bodies(`webapi/Upload/SendGoods/${file_id}`)).toHaveLength(1)
  user.visibleElements('.qel-icon-trash')[0]!.click()
  await user.reply('确定删除', '是')
  expect(last(it, 'SendGoods/DelFileInfo')).toEqual({ file_id })
  expect(user.visibleElements('.downfile')).toEqual([])
})
