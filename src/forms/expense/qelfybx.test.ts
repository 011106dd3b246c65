/*
 * Follows a reimbursement from choosing an approved fee application to saving, claiming, releasing
 * and deleting. `fill` opens a new claim and picks the application named by `title`; `application`
 * reads that application's row from the backend, where `approvestatus` shows whether it is
 * claimed. The first save starts the flow and then claims the application in a second request, and
 * `setResponse` makes either this claim or the later release fail. The tests check that the form
 * retries just the part that failed.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { openAsHandler, openNew, press, save } from '../../../tests/forms'
import type { Row } from '../../core/api/answers'
import { answer, button, control, phone, type Phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const title = '浙江省区订货会费用申请'

const application = ({ backend }: Phone) => {
  // The view is searched by title, and its `sp_file_id` is the key of the application in
  // `oa_fee_apply`. The row is looked up anew on each call, so calls before and after a step can
  // be compared.
  const { sp_file_id } = backend.tables.rows('oa_sp_v').find(({ sp_caption }) => sp_caption === title)!
  return backend.tables.get('oa_fee_apply', 'oa_fee_apply_id', sp_file_id)
}

/**
 * `set` selects the page family, `views` or `views_wf2`. Nothing is saved here: the application is
 * merely chosen when this returns.
 */
async function fill(it: Phone, set = 'views') {
  it.open(`${set}/qelfybx/Apply`, { flow_versionid: 205 })
  await control('xglc').click()
  await screen.getByRole('radio', { name: title }).click()
  await control('done').click()
  await expect.element(control('xglc')).toHaveValue(title)
}

const tab = (name: string) => screen.getByRole('tab', { name }).click()
const saveRequest = () => control('feiyongmingxibtn').click()

test('an application is claimed by the first save, retried until the server accepts, and released by the deletion', async () => {
  const it = await phone()
  await fill(it)
  // The flow still starts, so the request is stored, and just the claim that follows it is
  // refused. That is why a success message and a refusal appear one after the other.
  it.setResponse('record/batchupdate', 'refuse')
  await saveRequest()
  await answer('保存数据成功')
  await answer('服务器拒绝')
  await expect.element(screen.getByText('保存未完成')).toBeVisible()
  await tab('支付明细')
  // Payments cannot be added while the claim is outstanding; the button appears once the claim has
  // been accepted.
  await expect.element(control('addfeiy')).not.toBeInTheDocument()
  // Going on to the next step tries the claim again first, and stops when it is refused.
  await control('nextbtn').click()
  await answer('服务器拒绝')

  it.setResponse('record/batchupdate', 'answer')
  await saveRequest()
  await expect.element(control('addfeiy')).toBeVisible()
  const { oa_fee_apply_id, approvestatus } = application(it)
  const { buzpkid } = it.backend.flows.views.instances.at(-1)!
  expect(approvestatus).toBe(-1)
  // The status of the application and the title kept with the reimbursement travel in one batch,
  // -1 being the status of a claimed application.
  expect(it.bodies('record/batchupdate').at(-1)).toEqual({
    BuzData: [
      {
        TableName: 'oa_fee_apply',
        PKFieldName: 'oa_fee_apply_id',
        BuzPKID: oa_fee_apply_id,
        BuzJSON: '{"approvestatus":-1}',
      },
      {
        TableName: 'oa_fee_wipe',
        PKFieldName: 'oa_fee_wipe_id',
        BuzPKID: buzpkid,
        BuzJSON: JSON.stringify({ oa_fee_apply_caption: title }),
      },
    ],
  })

  // The release is a separate update after the deletion. Refusing it leaves a deleted
  // reimbursement whose application is still claimed.
  it.setResponse('record/update', 'refuse')
  await press('Delbtn')
  await answer('是否删除？', '是')
  await answer('服务器拒绝')
  await expect.element(screen.getByText('已删除')).toBeVisible()
  await expect.element(control('feiyongmingxibtn')).not.toBeInTheDocument()
  // Leaving makes another attempt at the release, and asks for confirmation when that fails as
  // well. Answering 否 keeps the page open for the retry below.
  await button('返回').click()
  await answer('服务器拒绝')
  await answer('相关的费用申请还没有释放，仍要离开吗？', '否')

  it.setResponse('record/update', 'answer')
  // No confirmation is asked this time and no second `flow/delete` is sent, because just the
  // release is still to be done. It sets the application's status to 6.
  await press('Delbtn')
  await answer('删除成功！')
  expect(it.bodies('flow/delete')).toHaveLength(1)
  expect(application(it).approvestatus).toBe(6)
})

test.each([
  ['views/qelfybx/Apply', 'feiyongmingxibtn', 'oa_fee_wipe'],
  ['views_wf2/finance/fybxApply', 'saveinfobtn', 'first_fybx'],
])('a first save of %s without an application offers to choose one', async (path, saveButton, table) => {
  const it = await phone()
  await openNew(it, path)
  await press(saveButton)
  await expect.element(button('去选择')).toBeVisible()
  // Going back closes the offer and not the page: one page stays on the stack and no dialog is
  // open.
  await goBack()
  expect([stack.length, shown.dialogs.length]).toEqual([1, 0])

  await press(saveButton)
  await press('去选择')
  await screen.getByRole('radio', { name: title }).click()
  await control('done').click()
  await expect.element(control('xglc')).toHaveValue(title)
  const claims = () => it.backend.tables.rows(table).map((row) => Number(row.oa_fee_apply_id))
  // Choosing an application stores nothing by itself; the row appears with the save that follows.
  expect(claims()).toEqual([])
  await save(saveButton)
  expect(claims()).toEqual([application(it).oa_fee_apply_id])
})

test('an application keeps its title though the request that claims it got lost', async () => {
  const it = await phone()
  await fill(it)
  // The title is stored by this batch, not by an ordinary save. Without it the reopened form has
  // to get the title another way, and the next save has to store it.
  it.setResponse('record/batchupdate', 'lose')
  await saveRequest()
  await answer('保存数据成功')
  it.setResponse('record/batchupdate', 'answer')
  await openAsHandler(it, 'views/qelfybx/Apply', 'qelfybx/Apply')
  await expect.element(control('xglc')).toHaveValue(title)
  await save('feiyongmingxibtn')
  expect(it.backend.tables.rows('oa_fee_wipe').at(-1)).toMatchObject({ oa_fee_apply_caption: title })
})

test('an application that another reimbursement has claimed meanwhile stays with that one', async () => {
  const it = await phone()
  await fill(it)
  const applied = application(it)
  const { oa_fee_apply_id = null } = applied
  // Imitates another reimbursement that claimed the application after it was picked here: the
  // status is already -1 and a different row refers to the same application.
  applied.approvestatus = -1
  const other = { oa_fee_apply_id, oa_fee_apply_caption: title }
  it.backend.tables.insert('oa_fee_wipe', 'oa_fee_wipe_id', other)
  await saveRequest()
  await answer('保存数据成功')
  await answer('相关的费用申请已用于其他报销单，请删除本单')
  await expect.element(screen.getByText('保存未完成')).toBeVisible()
  await press('Delbtn')
  await answer('是否删除？', '是')
  await answer('删除成功！')
  // Deleting this reimbursement must not release an application that it never held, or the other
  // one would lose its claim.
  expect(applied.approvestatus).toBe(-1)
})

test('the stored functions get their parameters in order, and no line claims more than was applied for', async () => {
  const it = await phone()
  await fill(it, 'views_wf2')
  await control('fee_wipe_no').fill('BX-7')
  await saveRequest()
  await answer('保存数据成功')
  const [start] = it.bodies('flow/start') as { FuncExecData: [{ fucParms: Row[] }] }[]
  // Each parameter is flattened to name, type and value, so the comparison covers the order of the
  // parameters as well as their contents.
  expect(start!.FuncExecData[0].fucParms.map((parameter) => Object.values(parameter))).toEqual([
    ['in_oa_fee_apply_id', 'int', application(it).oa_fee_apply_id],
    ['in_oa_fee_wipe_id', 'int', 0],
    ['in_fee_wipe_no', 'varchar', 'BX-7'],
    ['in_wipe_class', 'varchar', '个人'],
    ['in_employee_id', 'int', 0],
    ['in_employee_no', 'varchar', 'in_employee_no'],
    ['in_employee_name', 'varchar', 'in_employee_name'],
    ['in_employee_stationid', 'int', 0],
    ['in_employee_stationname', 'varchar', 'in_employee_stationname'],
    ['in_employee_deptid', 'int', 0],
    ['in_employee_deptname', 'varchar', 'in_employee_deptname'],
    ['in_wipe_memo', 'varchar', ''],
    ['in_deduct_je', 'int', ''],
  ])

  await tab('报销明细')
  await button('编辑').first().click()
  // The line was applied for at 1260.5, so 1260.51 is one cent too much, while 1260.50 equals the
  // limit and is accepted.
  await control('apply_wipe_je').fill('1260.51')
  await button('保存').first().click()
  await answer('申请核销数量(元)[1260.51]不能大于申请数量(元)[1260.5]')
  await control('apply_wipe_je').fill('1260.50')
  await button('保存').first().click()
  await answer('保存成功')
  const { buzpkid } = it.backend.flows.views_wf2.instances.at(-1)!
  const line = it.backend.tables.find('oa_fee_wipe_dtl', 'oa_fee_wipe_id', buzpkid)
  // The one amount entered ends up in three columns of the line.
  expect(line).toMatchObject({ apply_wipe_je: 1260.5, sp_wipe_je: 1260.5, fact_hx_fee: 1260.5 })

  // The request exists by now, so a second save calls the stored function directly and does not
  // start another flow.
  await control('feiyongmingxibtn').click()
  await expect.element(screen.getByRole('status').getByText('保存成功')).toBeVisible()
  expect(it.bodies('flow/start')).toHaveLength(1)
  expect(it.bodies('function/procedure').at(-1)).toMatchObject({ FuncName: 'pro_oa_fee_wipe_save' })
})

test('a claimed application leaves nothing unsaved', async () => {
  const it = await phone()
  await fill(it)
  await saveRequest()
  await answer('保存数据成功')
  // The text is typed and removed again, which brings the field back to its saved value. Leaving
  // must then ask nothing, and the claim made by the save must not count as a change either.
  await control('wipe_memo').fill('订货会')
  await control('wipe_memo').fill('')
  await button('返回').click()
  await expect.poll(() => stack).toEqual([])
})

test('what a step saves is not reported over the next-step page', async () => {
  const it = await phone()
  await fill(it)
  await saveRequest()
  await answer('保存数据成功')
  await tab('其它')
  // Two edits are left open on different tabs, the deduction and a line. Moving to the next step
  // has to save both without a message covering the page that opens.
  await control('deduct_je').fill('12.5')
  await tab('报销明细')
  await button('编辑').first().click()
  await control('apply_wipe_je').fill('1000')
  await tab('基本信息')
  await control('nextbtn').click()
  await expect.element(control('bzpicker')).toBeVisible()
  expect(shown.dialogs).toEqual([])
  expect(it.backend.tables.rows('oa_fee_wipe').at(-1)).toMatchObject({ deduct_je: '12.5' })
  // The first line on the screen is the second last row of the table, hence -2.
  expect(it.backend.tables.rows('oa_fee_wipe_dtl').at(-2)).toMatchObject({ apply_wipe_je: 1000 })
})
