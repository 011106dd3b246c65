/*
 * Checks the lines of a fee application: their limits, their keys, their deletion and their tie to
 * the department's budget. `application` files a request directly in the backend with a chosen
 * status and opens it, and the tests then work through the page. Several of them change table
 * rows, the request's status or the responses in between, to see how the form copes with a server
 * that has moved on. `calls` extracts the calls of one stored procedure, so a test can count and
 * compare what was really sent.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import type { Status } from '../../../backend/server/workflow/instance'
import * as user from '../../../tests/userActions'
import { answer, button, control, handle, phone, type Phone } from '../../../tests/harness'
import { shown } from '../../platform/dialogs'

/** Files an application on the budget of the applicant's department and opens it. */
function application(it: Phone, status: Status = '拟稿') {
  const { tables, flows, people } = it.backend
  // The first budget department of the backend serves as the application's own; the last test
  // relies on it being 浙江省区.
  const { cw_budget_id = null, cw_period_id = null } = tables.rows('getbudgetdepts')[0]!
  const cover = {
    flow_title: '推广费用',
    flow_fileno: '',
    flow_archno: '',
    flow_archname: '',
    flow_spman: '',
  }
  const record = { cw_budget_id, cw_budget_name: '浙江省区', cw_period_id, cw_period_name: '本月' }
  // The status is set before the page is opened, because it decides what the page allows.
  flows.views.start(201, cover, record, people[0]!).status = status
  return handle(it, 'views', 'qelfysq/Apply')
}

const calls = (it: Phone, name: string) =>
  (it.bodies('function/procedure') as { FuncName: string; FucParms: { FieldValue: unknown }[] }[]).filter(
    ({ FuncName }) => FuncName === name,
  )

async function fill(fields: Record<string, string>) {
  for (const [name, value] of Object.entries(fields)) await control(name).fill(value)
}

async function subject(name: string) {
  await control('kmmxselect').click()
  await screen.getByRole('radio', { name }).click()
  await control('done').click()
}

test('a stored line with an empty response is not reported as over budget', async () => {
  const it = await phone()
  await application(it)
  await screen.getByRole('tab', { name: '费用明细' }).click()
  await control('addchanp').click()
  await subject('陈列费')
  await fill({ apply_num: '3', apply_dj: '1', apply_je: '3' })
  const serve = it.backend.fetch
  it.backend.fetch = async (request) => {
    const isSave = (await request.clone().text()).includes('pro_oa_fee_apply_dtl_edit')
    const response = await serve(request)
    // The line is stored by now; only the answer is stripped of its result. A missing result must
    // not be taken for the refusal that reports an insufficient balance.
    return isSave ? Response.json({ isSucceed: true }) : response
  }
  await control('save').click()
  await expect.element(control('addchanp')).toBeVisible()
  expect([shown.dialogs, shown.toast]).toEqual([[], ''])
})

test('a line of an application that was ended elsewhere is not changed, but stays on the screen', async () => {
  const it = await phone()
  await application(it)
  const line = { km_name: '陈列费', apply_num: '3', apply_dj: '300', apply_je: '900' }
  await user.addRow('费用明细', line)
  await user.press('编辑')
  await user.fill({ apply_je: '90' })
  // The open page does not learn of this change, so the form has to find it out when the line is
  // submitted.
  it.backend.flows.views.instances.at(-1)!.status = '结束'
  await user.submitRow()
  await user.reply('单据已在别处办理，现为“结束”，不能再修改')
  expect(user.valueShown('apply_je')).toBe('90')
  // The single call is the one that added the line; the edit was stopped before it reached the
  // procedure. The typed 90 stays on the screen, so the user's input is not lost.
  expect(calls(it, 'pro_oa_fee_apply_dtl_edit')).toHaveLength(1)
})

test('a line is sent under one key until it is accepted', async () => {
  const it = await phone()
  await application(it)
  await screen.getByRole('tab', { name: '费用明细' }).click()
  await control('addchanp').click()
  await control('save').click()
  await answer('请选择科目')
  await subject('陈列费')
  await control('save').click()
  await answer('申请金额不能为0')
  // The limit is 3 × 0.7 = 2.1, so 2.2 is refused. In floating point the product is
  // 2.0999999999999996, so the 2.1 entered next passes only if the product is rounded.
  await fill({ apply_num: '3', apply_dj: '0.7', apply_je: '2.2' })
  await control('save').click()
  await answer('申请金额不能为0 且≤数量×单价')
  await fill({ apply_je: '2.1', khdw: '同春药店' })

  // The key of a new line is fetched by a procedure call of its own. When that fails, the save
  // ends before the line itself is sent.
  it.setResponse('function/procedure', 'refuse')
  await control('save').click()
  await answer('没有取得明细编号，请稍后再保存')
  expect(calls(it, 'pro_oa_fee_apply_dtl_edit')).toEqual([])
  it.setResponse('function/procedure', 'answer')
  const line = it.backend.tables.find('cw_budget_dtl', 'km_name', '陈列费')!
  const { can_apply_je = null } = line
  // Lowered on the server after the subject was chosen, so the 2.1 passes the form's check and is
  // refused by the procedure.
  line.can_apply_je = 2
  await control('save').click()
  await answer('余额不足保存失败')
  line.can_apply_je = can_apply_je
  await control('save').click()
  await expect.element(control('addchanp')).toBeVisible()

  const [refused, taken] = calls(it, 'pro_oa_fee_apply_dtl_edit')
  // Both attempts are identical, the key included, so the retry does not turn into a different
  // line.
  expect(taken).toEqual(refused)
  const { buzpkid } = it.backend.flows.views.instances.at(-1)!
  const { oa_fee_apply_dtl_id } = it.backend.tables.rows('oa_fee_apply_dtl').at(-1)!
  // The approved amount `in_sp_je` starts out equal to the 2.1 applied for. `in_km_je` is still
  // the 12000 read when the subject was chosen, not the lowered balance.
  expect(taken!.FucParms.map((parameter) => Object.values(parameter))).toEqual([
    ['in_oa_fee_apply_id', 'int', buzpkid],
    ['in_oa_fee_apply_dtl_id', 'int', oa_fee_apply_dtl_id],
    ['in_cw_budget_dtl_id', 'int', line.cw_budget_dtl_id],
    ['in_apply_num', 'int', '3'],
    ['in_apply_dj', 'int', '0.7'],
    ['in_apply_je', 'int', '2.1'],
    ['in_sp_je', 'int', '2.1'],
    ['in_km_je', 'int', 12000],
    ['in_mx_memo', 'varchar', ''],
    ['in_khdw', 'varchar', '同春药店'],
    ['in_khdwlx', 'varchar', ''],
    ['in_fwdx', 'varchar', ''],
    ['in_fwnr', 'varchar', ''],
    ['in_cpid', 'int', 0],
    ['in_cpmc', 'varchar', ''],
  ])
})

test('an application with lines is deleted only after them', async () => {
  const it = await phone()
  const { tables, flows } = it.backend
  const [line] = tables.rows('cw_budget_dtl')
  const { cw_budget_dtl_id = null, can_apply_je = 0 } = line!
  await application(it)
  const { buzpkid } = flows.views.instances.at(-1)!
  const columns = { oa_fee_apply_id: buzpkid, cw_budget_dtl_id, km_name: '差旅费', apply_je: 20.5 }
  // Inserted straight into the table, so the subject is not charged for it. Deleting the line will
  // therefore raise the balance above its starting value.
  tables.insert('oa_fee_apply_dtl', 'oa_fee_apply_dtl_id', columns)
  await screen.getByRole('tab', { name: '费用明细' }).click()
  // With the lines not loaded the form cannot know whether there are some, so it must refuse the
  // deletion and not treat the list as empty.
  it.setResponse('record/list', 'refuse')
  await user.press('Delbtn')
  await answer('明细没有加载成功，请稍后重试')
  it.setResponse('record/list', 'answer')
  await button('重新加载').click()
  await user.press('Delbtn')
  await answer('请删除费用明细后再删除表单')
  await button('删除').first().click()
  await answer('您确定删除', '是')
  await expect.element(screen.getByText('没有明细')).toBeVisible()
  await user.press('Delbtn')
  await answer('您确定删除吗?', '是')
  await answer('办理成功！')
  // The 20.5 of the deleted line has been returned to its subject.
  expect(line!.can_apply_je).toBe(Number(can_apply_je) + 20.5)
})

test('while an application is in approval, its department can be corrected but not its lines', async () => {
  const it = await phone()
  await application(it, '审批中')
  // The department can still be changed and saved in approval, and the check below reads it from
  // the stored row. The list of lines offers no button to add one.
  await user.saveNew({ cw_budget_name: '市场部' })
  expect(it.backend.tables.rows('oa_fee_apply').at(-1)).toMatchObject({ cw_budget_name: '市场部' })
  await user.openTab('费用明细')
  await expect.element(screen.getByText('没有明细')).toBeVisible()
  await expect.element(control('addchanp')).not.toBeInTheDocument()
})

/**
 * Goes through the first tab and back, so a line that is open on the other tab has to survive the
 * change of tabs.
 */
async function chooseDepartment(name: string) {
  await user.openTab('基本信息')
  await user.fill({ cw_budget_name: name })
  await user.openTab('费用明细')
}

test('another department empties the subject that was chosen in an open line, but not that of a stored one', async () => {
  const it = await phone()
  await application(it)
  const line = { apply_num: '1', apply_dj: '9', apply_je: '9' }
  await user.addRow('费用明细', { km_name: '会议费', ...line })
  await user.press('addchanp')
  await user.fill({ km_name: '陈列费', ...line })
  // This is the department the application already has, so the open line keeps its subject.
  await chooseDepartment('浙江省区')
  expect(user.valueShown('km_name')).toBe('陈列费')

  // Now the department really changes. The subject and its balance are emptied, the amount of 9 is
  // kept, and the line cannot be saved until a subject is chosen again.
  await chooseDepartment('人事行政部')
  expect(['km_name', 'km_je', 'apply_je'].map(user.valueShown)).toEqual(['', undefined, '9'])
  await user.submitRow()
  await user.reply('请选择科目')
  await user.press('取消')

  // This line was stored under the earlier department. A further change of department must leave
  // its subject alone, so the edit saves the new amount of 8 with the old subject id.
  await user.press('编辑')
  await user.fill({ apply_je: '8' })
  await chooseDepartment('市场部')
  await user.submitRow()
  expect(it.backend.tables.rows('oa_fee_apply_dtl').at(-1)).toMatchObject({
    cw_budget_dtl_id: it.backend.tables.find('cw_budget_dtl', 'km_name', '会议费')!.cw_budget_dtl_id,
    apply_je: 8,
  })
})
