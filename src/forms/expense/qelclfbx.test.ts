/*
 * Drives the trip expense form in a browser against a test backend, with a budget subject that has
 * 0.3 left. `openClaim` sets that balance, starts the request and opens its Apply page; the tests
 * then add, change or delete legs and watch the balance shown in `can_apply_je`. Some of them
 * replace `it.backend.fetch` or hold an answer back to imitate failed, unanswered and late
 * requests. Such a replacement has to be in place before the action whose requests it should
 * affect.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { addRow, fill, inReach, openTab, press, settled, submitRow, valueShown } from '../../../tests/forms'
import { answer, control, handle, phone, type Phone } from '../../../tests/harness'
import { shown } from '../../platform/dialogs'

/** Opens a claim on a subject with 0.3 yuan left. */
async function openClaim(it: Phone) {
  const { tables, flows, people } = it.backend
  const line = tables.find('cw_budget_dtl', 'km_name', '差旅费')!
  const { cw_budget_id = null, cw_budget_dtl_id = null } = line
  // Set before the page opens, since the form reads the balance on loading. `line` is the live
  // table row, so a test can later read from it what the server has deducted.
  line.can_apply_je = 0.3
  const cover = { flow_title: '', flow_fileno: '', flow_archno: 'DA01', flow_archname: '', flow_spman: '' }
  flows.views.start(203, cover, { cw_budget_id, cw_budget_dtl_id, cw_period_id: 1 }, people[0]!)
  await handle(it, 'views', 'qelclfbx/Apply')
  return line
}

test('a claim is compared with what remains of the subject, to which a changed leg adds its own', async () => {
  const it = await phone()
  const line = await openClaim(it)
  await expect.element(control('can_apply_je')).toHaveValue('0.3')

  await screen.getByRole('tab', { name: '行程明细' }).click()
  await control('adddxfa').click()
  await control('stay_fee').fill('0.1')
  await control('trip_fee').fill('0.21')
  await control('adddxfasave').click()
  await answer('申请总数量(元)[0.31]不能大于可申请数量(元)[0.3]')
  // In binary floating point 0.1 + 0.2 is 0.30000000000000004, so this leg passes a limit of 0.3
  // only if the comparison rounds.
  await control('trip_fee').fill('0.2')
  await control('adddxfasave').click()
  await expect.element(control('adddxfa')).toBeVisible()
  await expect.poll(() => it.bodies('function/list').at(-1)).toMatchObject({ FuncName: 'getcanapplyjebyid' })
  await expect.element(control('can_apply_je')).toHaveValue('0')

  // The leg has used up the whole balance. Changing just its text still has to pass: 0.3 is
  // compared with the 0 that remains plus the leg's own 0.3.
  await screen.getByCSS('.editbtn').click()
  await control('dtl_zy').fill('拜访客户')
  await screen.getByCSS('.savebtn').click()
  await expect.element(screen.getByText('拜访客户')).toBeVisible()
  expect(line.can_apply_je).toBe(0)

  await screen.getByCSS('.delbtn').click()
  await expect.element(control('can_apply_je')).toHaveValue('0.3')
})

test('a balance that has not loaded refuses no claim', async () => {
  const it = await phone()
  const { fetch } = it.backend
  it.backend.fetch = async (request) => {
    // The closing quote matters: it matches the table name as a complete JSON string, but not
    // longer names such as `cw_budget_dtl_id`.
    const isBalance = (await request.clone().text()).includes('"cw_budget_dtl"')
    return isBalance ? Response.error() : fetch(request)
  }
  await openClaim(it)
  await screen.getByRole('tab', { name: '行程明细' }).click()
  await control('adddxfa').click()
  await control('stay_fee').fill('0.2')
  await control('adddxfasave').click()
  // 0.3 less the 0.2 just stored: the new figure arrives by a request that the filter above lets
  // through.
  await expect.element(control('can_apply_je')).toHaveValue('0.1')
})

test('a leg that was stored without an answer is not refused for what it has used up itself', async () => {
  const it = await phone()
  await openClaim(it)
  await openTab('行程明细')
  await press('adddxfa')
  await fill({ stay_fee: '0.2' })
  const { fetch } = it.backend
  it.backend.fetch = async (request) => {
    const sent = await request.clone().text()
    const response = await fetch(request)
    // The server has already handled the request at this point, so the leg is stored and 0.2
    // deducted, while the form sees a failure. Reads of the leg table fail too, so the form cannot
    // discover the stored row yet.
    return /"(pro_oa_fee_trip_dtl_edit|oa_fee_trip_dtl)"/.test(sent) ? Response.error() : response
  }
  await submitRow()
  it.backend.fetch = fetch
  // Only 0.1 is left on the server now. The same 0.2 must neither be refused against it nor be
  // stored as a second row.
  await submitRow()
  expect([shown.dialogs, inReach('adddxfa')]).toEqual([[], expect.anything()])
  expect(it.backend.tables.rows('oa_fee_trip_dtl')).toHaveLength(1)
})

test.each([
  ['of a subject picked meanwhile', () => fill({ cw_budget_dtl_name: '市内交通费' }), '1800'],
  ['after a leg added meanwhile', () => addRow('行程明细', { stay_fee: '0.1' }), '0.2'],
])('a late balance does not replace that %s', async (_, act, newer) => {
  const it = await phone()
  const late = Promise.withResolvers<void>()
  it.setResponse('record/list', async ({ body }) => {
    const isBalance = (body as { TableName: string }).TableName === 'cw_budget_dtl'
    if (isBalance) await late.promise
    return Response.json({ isSucceed: true, executedModel: isBalance ? [{ can_apply_je: 0.3 }] : [] })
  })
  await openClaim(it)
  await act()
  await openTab('基本信息')
  // Taken before the held answer is released, to show that the newer value was there first and
  // then survived the late 0.3.
  const before = valueShown('can_apply_je')
  late.resolve()
  await settled()
  expect([before, valueShown('can_apply_je')]).toEqual([newer, newer])
})
