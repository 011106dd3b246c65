/*
 * Tests two fee forms: one for the uses of a district fund, and one for marketing fees that are
 * drawn from a quota per post and period. The first tests cover saving and the checks on fund
 * lines. The rest deal with the quota, whose figures are requested apart from the record and can
 * arrive late, out of order or not at all, so these tests hold back, drop or replace the answer to
 * function/list. They then compare the figures on screen and the sums stored with the request.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { added, newest, started, stored } from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

const filing = { flow_archname: '浙江档案室', flow_title: '片区费用' }

/**
 * The date rolls over by itself: in December, one month ahead gives January of the next year.
 * Using day 1 avoids skipping a month, as the 31st would before a shorter one.
 */
function monthName(ahead: number) {
  const first = new Date(new Date().getFullYear(), new Date().getMonth() + ahead, 1)
  return `${first.getFullYear()}年${first.getMonth() + 1}月`
}
/**
 * The current month has a quota in the simulated backend, the next month has none.
 */
const [period_name, unreleased] = [monthName(0), monthName(1)]

const use = { use_memo: '爬山', use_date: '2026-11-08', tj_je: '860.5' }
/**
 * Out of a quota of 5000, this line leaves 5000 - 120.1 = 4879.9. The approved 80 does not affect
 * the rest.
 */
const line = { item_memo: '社区义诊', apply_fee: '120.1', approve_fee: '80' }

// The marketing request is first saved with sums of 0. The expected texts already include the line
// that is added afterwards.
user.testSaves({
  'qelpqtjjj/Apply': {
    input: { ...filing, zsr: '王建国' },
    expected: started({ zsr: '王建国' }),
    steps: [
      {
        addRow: '费用明细',
        input: use,
        expected: added('oa_fee_pqtj_dtl', {
          oa_fee_pqtj_dtl_id: 0,
          oa_fee_pqtj_id: newest('oa_fee_pqtj'),
          ...use,
        }),
      },
    ],
  },
  'qelsctzfy/Apply': {
    input: { period_name },
    expected: started({
      period_name,
      period_id: stored('cw_period', 'cw_period_id', { period_name }),
      sum_applied_fee: 0,
      sum_approve_fee: 0,
    }),
    expectedText: { fee_je: '5000', apply_jee: '120.1', sp_je: '80', rest_fee: '4879.9' },
    steps: [
      {
        addRow: '费用明细',
        input: line,
        expected: added('oa_fee_marketing_dtl', {
          oa_fee_marketing_dtl_id: 0,
          oa_fee_marketing_id: newest('oa_fee_marketing'),
          ...line,
        }),
      },
    ],
  },
})

/**
 * The row stays open after a refusal, so the next call builds on what has been typed so far.
 */
async function refusesRow(values: user.Values, message: string) {
  await user.fill(values)
  await user.submitRow()
  await user.reply(message)
}

test('a use of the fund is submitted only with a line and a passed server check', async () => {
  const it = await phone()
  await user.openNew(it, 'views_wf2/qelpqtjjj/Apply')
  expect([user.valueShown('flow_title'), user.valueShown('flow_spman')]).toEqual(['', undefined])
  // The form saves without any field of its own; what is missing is reported only when it is sent
  // on.
  await user.expectWrites(it, started({}), () => user.saveNew(filing))
  await user.press('nextbtn')
  await user.reply('请先填写申请费用明细')
  await user.press('addjh')
  // An amount of 0 is treated like a missing one.
  await refusesRow({ tj_je: '0' }, '请填写数量(元)！')
  // The row itself accepts this amount. The balance is checked by the server when the form is sent
  // on.
  await user.fill({ tj_je: '3000.01' })
  await user.submitRow()
  await user.press('nextbtn')
  await user.reply('超过了基金余额')
  expect(stack).toHaveLength(1)
  const [saved] = it.backend.tables.rows('oa_fee_pqtj')
  expect(it.bodies('function/list').at(-1)).toEqual({
    FuncName: 'getoaclientqycheck',
    FucParms: [
      { FieldName: 'in_oa_fee_pqtj_id', DBType: 'interger', FieldValue: saved?.oa_fee_pqtj_id },
      { FieldName: 'in_qy_class', DBType: 'varchar' },
    ],
  })
})

test("the fund's own rows are shown whatever the server calls their columns", async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelpqtjjj/Apply')
  await user.saveNew(filing)
  const [row] = it.backend.tables.rows('oa_fee_pqtj_tj')
  // Takes away two expected columns and adds two unknown ones, which then have to appear under
  // their raw names. The table's own key must stay hidden.
  Object.assign(row!, { use_memo: undefined, tj_je: undefined, area_name: '浙北片区', rest_je: 1280.5 })
  await user.openAsHandler(it, 'views/qelpqtjjj/Apply')
  await user.openTab('基金情况')
  await expect.poll(user.screenText).toMatch(/area_name\s*浙北片区\s*rest_je\s*1280.5/)
  expect(user.screenText()).not.toContain('oa_fee_pqtj')
})

/**
 * Puts the four figures into one text, with a dash for each that is not shown, so that a test can
 * compare them at once.
 */
const figures = () =>
  ['fee_je', 'apply_jee', 'sp_je', 'rest_fee'].map((name) => user.valueShown(name) ?? '-').join(' ')

async function expectFigures(expected: string) {
  await user.openTab('基本信息')
  // Polls because the quota arrives after the tab has opened.
  await expect.poll(figures).toBe(expected)
}

const quotaQueries = (it: Phone) =>
  it.bodies('function/list').filter((body) => JSON.stringify(body).includes('getcwfeemarketingbymanid'))

/**
 * Saves a request for the current month with one line. The returned request is the backend's own
 * row, so tests can read later saves from it and can change it as if someone else had.
 */
async function withLine(set: string) {
  const it = await phone()
  await user.openNew(it, `${set}/qelsctzfy/Apply`)
  await user.saveNew({ period_name })
  await user.addRow('费用明细', line)
  return { it, request: it.backend.tables.rows('oa_fee_marketing')[0]! }
}

// The page sets differ in their wording and in the type name they send, where the trailing space
// is part of the value.
test.each([
  ['views', 'integer ', '请填入申请金额！', '审批金额不能大于申请金额！'],
  ['views_wf2', 'int ', '请填入申请数量(元)！', '审批数量(元)不能大于申请数量(元)！'],
])('in %s a line is checked, and the quota follows each change', async (set, DBType, noAmount, tooMuch) => {
  const { it, request } = await withLine(set)
  await expectFigures('5000 120.1 80 4879.9')
  expect(it.bodies('function/list').at(-1)).toEqual({
    FuncName: 'getcwfeemarketingbymanid',
    FucParms: [
      { FieldName: 'in_dep_station_id', DBType: 'interger', FieldValue: request.dep_station_id },
      { FieldName: 'in_cw_period_id', DBType, FieldValue: request.period_id },
      { FieldName: 'in_oa_fee_marketing_id', DBType, FieldValue: 0 },
    ],
  })
  await user.openTab('费用明细')
  await user.press('编辑')
  // With both values wrong, the amount is reported before the name.
  await refusesRow({ apply_fee: '0', item_memo: '' }, noAmount)
  await refusesRow({ apply_fee: '79.99' }, '请填入项目名称！')
  // The amount is still 79.99, just under the approved 80. Equal amounts are allowed, as the next
  // step shows.
  await refusesRow({ item_memo: '义诊' }, tooMuch)
  await user.fill({ apply_fee: '80' })
  await user.submitRow()
  // The rest follows the edited line: 5000 - 80 = 4920.
  await expectFigures('5000 80 80 4920')
  await user.openTab('费用明细')
  user.visibleElements('.delbtn')[0]!.click()
  await expectFigures('5000 0 0 5000')
})

test('a save waits for the quota of the period that was chosen last', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelsctzfy/Apply')
  // Holds the pending answers in the order of their requests: 0 belongs to the next month, 1 to
  // the current month, which was chosen last.
  const answers: ((response: Response) => void)[] = []
  const answer = (at: number, apply_jee: number) =>
    answers[at]!(Response.json({ isSucceed: true, executedModel: [{ fee_je: 500, apply_jee, sp_je: 80 }] }))
  it.setResponse('function/list', () => new Promise((resolve) => answers.push(resolve)))
  await user.fill({ period_name: unreleased })
  await user.fill({ period_name })
  await user.press('saveinfobtn')
  // The save has been pressed but must not start while the quota is on its way.
  expect(it.bodies('flow/start')).toEqual([])
  answer(1, 120)
  await user.reply('保存数据成功')
  // The older request answers last. Its 499 must replace neither the figures shown nor the sum
  // that was saved.
  answer(0, 499)
  await user.settled()
  await expectFigures('500 120 80 380')
  expect(it.backend.tables.rows('oa_fee_marketing')).toMatchObject([{ period_name, sum_applied_fee: 120 }])
})

test('returning a request also waits for the quota of a changed period', async () => {
  const { it, request } = await withLine('views')
  await user.sendOn()
  await user.openAsHandler(it, 'views/qelsctzfy/Apply')
  const answer = Promise.withResolvers<Response>()
  it.setResponse('function/list', () => answer.promise)
  await user.fill({ period_name: unreleased })
  // Pressed while the quota is still pending, so the sums can be right only if the return waits
  // for the answer.
  await user.press('backbtn')
  answer.resolve(
    Response.json({ isSucceed: true, executedModel: [{ fee_je: 500, apply_jee: 99, sp_je: 80 }] }),
  )
  await user.finishStep()
  expect(request).toMatchObject({ period_name: unreleased, sum_applied_fee: 99, sum_approve_fee: 80 })
})

test("another editor's period is saved with its own sums", async () => {
  const { it, request } = await withLine('views')
  await expectFigures('5000 120.1 80 4879.9')
  const [, next] = it.backend.tables.rows('cw_period')
  // Changes the stored row as another editor would, while the open form still has the old period.
  Object.assign(request, { period_id: next!.cw_period_id, period_name: next!.period_name })
  it.setResponse('function/list', () =>
    Response.json({ isSucceed: true, executedModel: [{ fee_je: 500, apply_jee: 99, sp_je: 80 }] }),
  )
  await user.press('saveinfobtn')
  await user.reply('单据已被他人修改', '继续保存')
  await user.settled()
  // The period and its sum have to belong together: 99 from the new answer, not the 120.1 of the
  // period shown before.
  expect(request).toMatchObject({ period_name: unreleased, sum_applied_fee: 99 })
})

test('a period without a quota is shown and saved without the figures of another', async () => {
  const { it, request } = await withLine('views')
  await expectFigures('5000 120.1 80 4879.9')
  await user.fill({ period_name: unreleased })
  await user.reply(`${unreleased}无可用费用`)
  await expectFigures('- - - -')
  await user.save()
  // The sums are emptied. Keeping 120.1 and 80 would attach one month's figures to another.
  expect(request).toMatchObject({ period_name: unreleased, sum_applied_fee: '', sum_approve_fee: '' })
  await expectFigures('- - - -')
  await user.openAsHandler(it, 'views/qelsctzfy/Apply', 'qelsctzfy/Apply')
  await user.reply(`${unreleased}无可用费用`)
  await expectFigures('- - - -')
})

test('a period that is chosen before the applicant has loaded gets the quota of their post', async () => {
  const it = await phone()
  const applicant = Promise.withResolvers<Response>()
  it.setResponse('user/info', () => applicant.promise)
  await user.openNew(it, 'views/qelsctzfy/Apply')
  // The post is not known yet, so no quota can be requested for it at this point.
  await user.fill({ period_name })
  applicant.resolve(Response.json({ isSucceed: true, executedModel: { employeeStationID: 77 } }))
  await expectFigures('5000 0 0 5000')
  // Exactly one request is expected, with the post that arrived later; none may have gone out
  // before it without one.
  expect(quotaQueries(it)).toMatchObject([{ FucParms: [{ FieldValue: 77 }, {}, {}] }])
})

test('a save retries a lost quota request, and the same period keeps its figures until then', async () => {
  const { it, request } = await withLine('views')
  await expectFigures('5000 120.1 80 4879.9')
  it.setResponse('function/list', 'lose')
  // Choosing the same period asks again, and the lost answer must not clear figures that still
  // apply.
  await user.fill({ period_name })
  await user.settled()
  await expectFigures('5000 120.1 80 4879.9')
  it.setResponse('function/list', 'answer')
  // Changed behind the form's back, so that the saved sum tells a fresh answer (200) from the old
  // figures (120.1).
  it.backend.tables.rows('oa_fee_marketing_dtl')[0]!.apply_fee = 200
  await user.save()
  expect(request).toMatchObject({ sum_applied_fee: 200, sum_approve_fee: 80 })
})

test('the stored sums outlast a look at another period while the quota is out of reach', async () => {
  const { it, request } = await withLine('views')
  await user.openTab('基本信息')
  // The first save took place before the line was added and stored sums of 0. This one stores
  // 120.1 and 80, which the rest of the test relies on.
  await user.save()
  it.setResponse('function/list', 'lose')
  await user.openAsHandler(it, 'views/qelsctzfy/Apply', 'qelsctzfy/Apply')
  await user.fill({ period_name: unreleased })
  // The stored sums belong to the other period and are not shown here, but they have to come back
  // with it.
  await expectFigures('- - - -')
  await user.fill({ period_name })
  await user.save()
  expect(request).toMatchObject({ period_name, sum_applied_fee: 120.1, sum_approve_fee: 80 })
})

test('the stored quota does not replace the current one', async () => {
  const { request } = await withLine('views')
  await expectFigures('5000 120.1 80 4879.9')
  // Leaves the stored row without a quota, so the 5000 expected after the save can only be the
  // current one.
  request.fee_je = null
  await user.save()
  await expectFigures('5000 120.1 80 4879.9')
})

test.each([
  ['views', false],
  ['views_wf2', true],
])(
  'an approver in %s sees the stored sums when the quota is gone; may change lines: %s',
  async (set, isOpen) => {
    const { it } = await withLine(set)
    await user.openTab('基本信息')
    await user.save()
    await user.sendOn()
    // Removes the current month from the backend, so that its quota can no longer be found.
    it.backend.tables.rows('cw_period').shift()
    await user.openAsHandler(it, `${set}/qelsctzfy/Apply`)
    await user.reply(`${period_name}无可用费用`)
    // The stored amounts are shown, but the rest stays empty without a current quota, although
    // 5000 and 120.1 are both there.
    await expectFigures('5000 120.1 80 -')
    await user.openTab('费用明细')
    expect(!!user.inReach('编辑')).toBe(isOpen)
  },
)
