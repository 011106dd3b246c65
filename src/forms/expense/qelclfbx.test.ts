import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { fill, settled, valueShown } from '../../../tests/forms'
import { answer, control, handle, phone, type Phone } from '../../../tests/harness'

/** Opens a claim on a subject with 0.3 yuan left. */
async function openClaim(it: Phone) {
  const { tables, flows, people } = it.backend
  const line = tables.find('cw_budget_dtl', 'km_name', '差旅费')!
  const { cw_budget_id = null, cw_budget_dtl_id = null } = line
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
  await control('trip_fee').fill('0.2')
  await control('adddxfasave').click()
  await expect.element(control('adddxfa')).toBeVisible()
  await expect.poll(() => it.bodies('function/list').at(-1)).toMatchObject({ FuncName: 'getcanapplyjebyid' })
  await expect.element(control('can_apply_je')).toHaveValue('0')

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
    const isBalance = (await request.clone().text()).includes('"cw_budget_dtl"')
    return isBalance ? Response.error() : fetch(request)
  }
  await openClaim(it)
  await screen.getByRole('tab', { name: '行程明细' }).click()
  await control('adddxfa').click()
  await control('stay_fee').fill('0.2')
  await control('adddxfasave').click()
  await expect.element(control('can_apply_je')).toHaveValue('0.1')
})

test('a late balance does not replace that of a subject picked meanwhile', async () => {
  const it = await phone()
  const late = Promise.withResolvers<void>()
  it.setResponse('record/list', async () => {
    await late.promise
    return Response.json({ isSucceed: true, executedModel: [{ can_apply_je: 0.3 }] })
  })
  await openClaim(it)
  await fill({ cw_budget_dtl_name: '市内交通费' })
  const picked = valueShown('can_apply_je')
  late.resolve()
  await settled()
  expect([picked, valueShown('can_apply_je')]).toEqual(['1800', '1800'])
})
