/*
 * Checks the business rules of the channel forms through a simulated phone: opening and closing
 * stock, deletion by procedure, price limits, and reports of goods sold outside their region. Most
 * tests save a request first, then add rows to it or pass it on to a handler, and compare the
 * backend's tables and the requests sent. The helpers act on whatever page is on top, so their
 * order matters: a row needs its tab opened, and a handler's steps need the request sent on
 * before.
 */
import { describe, expect, test } from 'vitest'
import {
  addRow,
  editRow,
  expectWrites,
  fill,
  finishStep,
  inReach,
  member,
  newest,
  openAsHandler,
  openNew,
  openTab,
  press,
  settled,
  reply,
  save,
  saveNew,
  screenText,
  visibleElements,
  sendOn,
  submitRow,
  valueShown,
  type Values,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { formatDate } from '../../core/utils/dates'
import { call, stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
import { closingStock, monthBefore } from './parts/stock'

const filing = { flow_title: '十二月的情况', flow_archname: '浙江档案室' }
/**
 * The older forms, `xsjgwg` and `xsch`, use other field names for the title and the archive, so
 * they need their own set of values.
 */
const legacyReport = {
  in_sp_caption: '十二月的情况',
  in_arch_name: '浙江档案室',
  unit_name: '江边药店',
  unit_address: '之江路5号',
}
const chain = '百姓缘大药房文三路店'

/**
 * Starts with a fresh phone and leaves the saved request open, which the row helpers below rely
 * on.
 */
async function saved(folder: string, values: Values) {
  const it = await phone()
  await openNew(it, `views/${folder}/Apply`)
  await saveNew(values)
  return it
}

/**
 * Opens a new row and fills it without submitting, so that a test can try refused values first.
 */
async function beginRow(tab: string, values: Values = {}) {
  await openTab(tab)
  await press('新增')
  await fill(values)
}

/**
 * Fills only the given fields; the others keep what earlier calls typed. Successive calls can thus
 * correct one field at a time in the same open row.
 */
async function refusesRow(values: Values, message: string) {
  await fill(values)
  await submitRow()
  await reply(message)
}

async function deletes(answer = '是') {
  await press('Delbtn')
  await reply('您确定删除吗?', answer)
}

/**
 * Answers a dialog if one is open and otherwise does nothing, for failures where the test doesn't
 * care whether a message appears.
 */
const dismiss = async () => shown.dialogs.length && reply('')

/**
 * Hands the codes to the top page through its scan callback, as a JSON list of objects with a
 * `text`, and waits until the page has settled.
 */
async function scanned(...codes: string[]) {
  call(stack.at(-1), 'smFinishCallBack', JSON.stringify(codes.map((text) => ({ text }))))
  await settled()
}

/**
 * Counts calls by procedure name among everything sent. Requests without a body are skipped.
 */
const callsOf = (it: Phone, name: string) =>
  it.sent.filter(({ body }) => (body as { FuncName?: string } | null)?.FuncName === name)

/**
 * Counts from the first of the month. From the 31st, going back one month could otherwise spill
 * over into the following month. A negative month number rolls into the previous year.
 */
function monthsAgo(count: number) {
  const today = new Date()
  return formatDate(new Date(today.getFullYear(), today.getMonth() - count, 1), 'yyyy年M月')
}

const stockReport = (ago = 0) => ({ ...filing, trade_name: chain, month_text: monthsAgo(ago) })

describe('monthly stock', () => {
  // The cases cover the turn of the year, a day that the shorter month lacks (31 March becomes 28
  // February) and a plain date. A time after the date is dropped.
  test.each([
    ['2027-01-01', '2026-12-01'],
    ['2026-03-31T00:00:00', '2026-02-28'],
    ['2026-10-15', '2026-09-15'],
  ])('the month before %s is %s', (date, before) => expect(monthBefore(date)).toBe(before))

  // Closing stock is opening stock plus purchases minus sales, as in 4 + 5 - 8 = 1. Null and an
  // empty string count as zero, and the result may be negative.
  test.each([
    [0, '10', '10', 0],
    [4, '5', '8', 1],
    [-2, '3', '1', 2],
    [null, '', '1', -1],
  ])('from %j, buying %j and selling %j leaves %i', (sykc_num, gj_num, dx_num, left) =>
    expect(closingStock(sykc_num, gj_num, dx_num)).toBe(left),
  )

  test('each choice of a product takes its own opening stock, which a stored line keeps', async () => {
    const it = await saved('qeltradejxc', stockReport())
    await beginRow('产品明细', { cpxz: '感冒灵颗粒' })
    expect([shown.toast, valueShown('sykc_num')]).toEqual(['上上月库存量为40', '40'])
    // If the 40 of the first product were kept, 40 + 5 - 8 would pass. The refusal shows that the
    // second product brought its own, lower opening stock.
    await refusesRow({ cppicker: '银黄颗粒', gj_num: '5', dx_num: '8' }, '上月底库存量不能为负数')
    // The quantities 5 and 8 are still in the row, so an opening stock of 4 leaves 1.
    await fill({ cppicker: '复方丹参片' })
    await submitRow()
    const line = () => it.backend.tables.rows('oa_xs_trade_jxc_dtl').at(-1)
    expect(line()).toMatchObject({ buy_product_name: '复方丹参片', sykc_num: 4, kc_num: 1 })

    await openTab('基本信息')
    // Another month means other earlier lines. The stored line must still calculate with its 4, so
    // 4 + 0 - 4 leaves 0.
    await saveNew({ month_text: monthsAgo(3) })
    await editRow('产品明细', '复方丹参片', { gj_num: '0', dx_num: '4' })
    expect(line()).toMatchObject({ sykc_num: 4, gj_num: 0, kc_num: 0 })
  })

  test('no line is added while the stock before the saved month is unknown', async () => {
    const it = await saved('qeltradejxc', stockReport(3))
    await beginRow('产品明细', { cppicker: '感冒灵颗粒', gj_num: '9', dx_num: '2' })
    await openTab('基本信息')
    await fill({ month_text: monthsAgo(0) })
    // Set before the save, so that the lines for the new month can't be loaded while the row is
    // still open.
    it.setResponse('function/list', 'refuse')
    // The save stores the open line, too.
    await press('saveinfobtn')
    await reply('上上月库存量没有加载成功')
    await press('concel')
    // The same message now comes from the check before a row opens, and not from the one on
    // storing it.
    await press('新增')
    await reply('上上月库存量没有加载成功')
    expect(callsOf(it, 'pro_oa_xs_trade_jxc_dtl_edit')).toEqual([])

    // Adding tries the load again, so the page recovers without being reopened.
    it.setResponse('function/list', 'answer')
    await beginRow('产品明细', { cppicker: '感冒灵颗粒' })
    expect(valueShown('sykc_num')).toBe('40')
  })

  test('a chain is reported once a month', async () => {
    const it = await phone()
    await openNew(it, 'views/qeltradejxc/Apply')
    // The backend already holds a report of this chain for last month. The check runs before the
    // save, so no flow is started.
    await fill(stockReport(1))
    await press('saveinfobtn')
    await reply('此数据已存在,请到我的拟稿中查询')
    expect(it.bodies('flow/start')).toEqual([])
  })

  test('a report whose first save lost its response is not its own duplicate', async () => {
    const it = await phone()
    await openNew(it, 'views/qeltradejxc/Apply')
    await fill(stockReport())
    // The second call makes an exception for procedures, so they are answered while the other
    // services lose their answers.
    it.setResponse('*', 'loseAnswer')
    it.setResponse('function/procedure', 'answer')
    await press('saveinfobtn')
    await dismiss()
    it.setResponse('*', 'answer')
    await press('saveinfobtn')
    await reply('保存数据成功')
    // The duplicate check runs on both attempts, but the flow is started once: the second attempt
    // carries on with the request of the first.
    expect([it.bodies('flow/start').length, callsOf(it, 'getishaveoaxstradejxc1').length]).toEqual([1, 2])
  })
})

describe('deleting by procedure', () => {
  test('nothing is deleted when the user declines or the procedure refuses', async () => {
    const it = await saved('qeltradejxc', stockReport(2))
    await deletes('否')
    expect(callsOf(it, 'pro_oa_xs_trade_jxc_del')).toEqual([])
    // The procedure refuses this report. The flow must then stay, or the stored data would be left
    // without its request.
    await deletes()
    expect(shown.toast).toBe('无法删除')
    expect(it.bodies('flow/delete')).toEqual([])
  })

  // Two ways to stop halfway: the procedure is done but the flow refuses, or the procedure's
  // answer is lost. In both cases the second attempt must not run the procedure again, which the
  // count of one call checks.
  test.each([
    ['flow/delete', 'refuse'],
    ['function/procedure', 'loseAnswer'],
  ] as const)('after %s went wrong (%s), only the flow is deleted again', async (service, mode) => {
    const it = await saved('qeltradejxc', stockReport())
    // Noted before the deletion, because the request can't be looked up among the instances
    // afterwards.
    const { instanceid } = it.backend.flows.views.instances.at(-1)!
    it.setResponse(service, mode)
    await deletes()
    await dismiss()
    it.setResponse(service, 'answer')
    await deletes()
    await reply('办理成功！')
    expect(callsOf(it, 'pro_oa_xs_trade_jxc_del')).toHaveLength(1)
    expect(it.backend.flows.views.instances.map((left) => left.instanceid)).not.toContain(instanceid)
  })
})

test('the view of an order shows its lines and has no actions', async () => {
  const it = await phone()
  const [{ oa_xs_clientpurchase_id: pkid } = {}] = it.backend.tables.rows('oa_xs_clientpurchase')
  it.open('views/qelzdjgzpmx/view', { pkid })
  await expect.poll(screenText).toContain('感冒灵颗粒')
  expect(valueShown('terminal_name')).toBe(chain)
  expect(visibleElements('main button, #saveinfobtn, #nextbtn')).toEqual([])
  // The full list of requests: one for the header and one for the lines. Anything that creates an
  // order or touches its flow would show up here.
  expect(it.sent.map(({ service }) => service)).toEqual(['record/single', 'record/list'])
})

describe('retail prices', () => {
  test('an online offer may cost its limit and no more, also when it is changed', async () => {
    const it = await saved('qellsjwg', filing)
    await press('nextbtn')
    await reply('请填写违规零售明细！')
    await beginRow('违规明细')
    await refusesRow({}, '产品规格不能为空，请选择!')
    await refusesRow({ cp_name: '青岫安36s', num: '0', price: '99' }, '盒数不能为0!')
    // The limit itself is allowed and one hundredth more is not. It also depends on the number of
    // boxes: 28.41 for one and 25.42 for two, so changing the number must check the price again.
    await refusesRow({ num: '1', price: '28.42' }, '不能大于28.41')
    await fill({ price: '28.41' })
    await submitRow()
    await press('编辑')
    await refusesRow({ num: '2', price: '25.43' }, '不能大于25.42')
    await fill({ price: '25.42' })
    await submitRow()
    expect(it.backend.tables.rows('oa_xs_lsjwg_dtl')).toMatchObject([{ num: '2', price: '25.42' }])
  })

  test("a terminal's address may stay untouched; its rows need a price and can't be deleted", async () => {
    const it = await saved('qelxsjgwg', { ...filing, unit_name: '江边药店' })
    // An untouched address is stored as a single blank, yet the box must show it as empty.
    expect(it.backend.tables.rows('oa_xs_jgwg').at(-1)?.unit_address).toBe(' ')
    expect(valueShown('unit_address'), 'no blank that would stay in front of what is typed').toBe('')
    await beginRow('违规明细')
    await refusesRow({}, '产品规格不能为空，请选择!')
    await refusesRow({ cp_jc: '银黄颗粒' }, '价格不能为空，请录入!')
    await fill({ ls_dj: '9' })
    await submitRow()
    // The list of this form allows adding and updating, so a stored row has an edit button and no
    // delete button.
    expect([visibleElements('.editbtn').length, visibleElements('.delbtn').length]).toEqual([1, 0])
  })

  test('the legacy form needs a row to be submitted, and its approvers can return and end it', async () => {
    const it = await saved('xsjgwg', legacyReport)
    // Here the missing row is reported when the step is finished, not when the button is pressed.
    await press('nextbtn')
    await finishStep({ person: '', says: '产品明细信息不能为空，请先录入相关数据！' })
    await addRow('违规明细', { cp_jc: '银黄颗粒', ls_dj: '9' })
    await sendOn()
    await openAsHandler(it, 'views/xsjgwg/Apply')
    expect(inReach('backbtn')).toBeDefined()
    await press('nextbtn')
    await finishStep({ step: '省区经理审批', person: '' })
    // Opened again as the handler of the next step, who can end the request instead of passing it
    // on.
    const request = await openAsHandler(it, 'views/xsjgwg/Apply')
    await press('overbtn')
    await finishStep()
    expect(request.status).toBe('结束')
  })
})

describe('cross-region selling', () => {
  const [code, otherCode] = ['81012340000123456782', '81056780000987654320']

  test('rows are read-only in approval, also after a save', async () => {
    const it = await saved('qelxsch', { ...filing, unit_name: chain })
    await addRow('窜货明细', { cp_jc: '银黄颗粒' })
    await sendOn()
    await openAsHandler(it, 'views/qelxsch/Apply')
    // A save during approval must not bring the row buttons back.
    await save()
    await openTab('窜货明细')
    expect(screenText()).toContain('银黄颗粒')
    expect(visibleElements('#addtj, .editbtn, .delbtn, #backbtn')).toEqual([])
  })

  test('scanned codes become rows, and the request can reach its end', async () => {
    const it = await saved('xsch', legacyReport)
    const form = stack.at(-1)
    await press('ZDSMbtn')
    expect(stack.at(-1)?.path).toBe('views/xsch/barcode2')
    stack.at(-1)?.close()
    // Closing the scan page must return to the same form object, since that is where the scanned
    // codes are delivered.
    await expect.poll(() => stack.at(-1)).toBe(form)

    const blank = { oa_xs_ch_dtl_id: 0, cp_id: 0, ch_num: '', ch_dtl_memo: '', cp_ph: '', cp_jc: '' }
    const sent = { ...blank, oa_xs_ch_id: newest('oa_xs_ch'), cp_zgm: code }
    // The empty code is dropped: two codes go in and one write comes out.
    await expectWrites(it, member('xsch/addmxInfo', sent), () => scanned('', code))
    const [row] = it.backend.tables.rows('oa_xs_ch_dtl')
    // An edit sends the whole stored row with the changed remark, not just the changed field.
    await expectWrites(it, member('xsch/updatemxInfo', { ...row, ch_dtl_memo: '已拆封' }), () =>
      editRow('窜货明细', code, { ch_dtl_memo: '已拆封' }),
    )
    // One code is already listed, one is unknown and one is new. Two rows in total show that the
    // known code isn't added twice and that the unknown one doesn't stop the code after it.
    await scanned(code, 'X1', otherCode)
    await reply('没有找到此监管码')
    expect(visibleElements('.editbtn')).toHaveLength(2)
    await press('删除')
    expect(it.backend.tables.rows('oa_xs_ch_dtl')).toMatchObject([{ cp_zgm: code }])

    await sendOn()
    const request = await openAsHandler(it, 'views/xsch/Apply')
    await sendOn()
    expect(request.status).toBe('结束')
  })

  test('the request is not submitted while scanned codes are unsent', async () => {
    const it = await saved('xsch', legacyReport)
    // The upload of the scanned code fails, so it waits on the page without a stored row.
    it.setResponse('*', 'lose')
    await scanned(code)
    await dismiss()
    it.setResponse('*', 'answer')
    await press('nextbtn')
    // Submitting now would leave the code out, so the user is told how many are waiting and can
    // continue the upload. The single stored row at the end shows that the code was sent without
    // being doubled.
    await reply('还有 1 个码没有上传')
    await press('继续上传')
    await sendOn()
    expect(it.backend.tables.rows('oa_xs_ch_dtl')).toMatchObject([{ cp_zgm: code }])
  })
})
