/*
 * Covers two sides of the shared fee form: the countersigning by departments and the editing of
 * shares. `sendForSignatures` drives the backend directly up to the signing step, so a test begins
 * with two signatures outstanding; the first one is simply recorded, while the last signer also
 * has to pick the following step and its handler. The other tests create a request through the
 * page and look at what is stored or sent for a share.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import * as user from '../../../tests/forms'
import { answer, button, control, handle, phone, type Phone } from '../../../tests/harness'

/** Sends a shared fee to two departments for their signatures; the finance step follows. */
function sendForSignatures({ backend }: Phone) {
  const { flows, people } = backend
  // The stages are nested lists of steps; flattening them lets `send` find a step by its name.
  const steps = flows.views.version(207).stages.flat()
  const cover = { flow_title: '', flow_fileno: '', flow_archno: '', flow_archname: '', flow_spman: '' }
  const person = (name: string) => people.find(({ employee_name }) => employee_name === name)!
  // The starter is also the first sender below, because the first task of the new request has to
  // be processed by its own handler.
  const instance = flows.views.start(207, cover, { cw_budget_id: 1 }, person('陈晓雯'))
  const send = (from: string, actname: string, ...names: string[]) =>
    flows.views.process(
      {
        instanceid: instance.instanceid,
        CurrentToDoListID: instance.current.tasks[0]!.todolistid,
        JumpStepAct_ID: steps.find((step) => step.actname === actname)!.act_id,
        NextApprovers: names.map((name) => ({ approver_employee_id: person(name).employee_id })),
      },
      person(from),
    )
  send('陈晓雯', '大区经理审批', '王建国')
  // Two names make two signatures, so `sign` has to run twice before the request can move on.
  send('王建国', '部门会签', '周敏', '许文婷')
  return instance
}

/** The step and the handler that the last signer can send the request to. */
const targets = { next: ['财务审批', '杨帆'], back: ['大区经理审批', '王建国'] } as const

test.each([
  ['Apply', '同意', 'countersign2', 'next'],
  ['Apply', '不同意', 'countersign2', 'back'],
  ['Examine', '同意', 'countersign', 'next'],
  ['Examine', '不同意', 'countersign', 'next'],
] as const)(
  'on %s the last signer passes their %s on to the following step',
  async (page, opinion, service, stepKind) => {
    const it = await phone()
    const { instanceid } = sendForSignatures(it)
    const agrees = opinion === '同意'
    const sign = async () => {
      await handle(it, 'views', `qelfyft/${page}`)
      // The written remark says the opposite of the button pressed. The requests must still carry
      // the opinion of the button, not that of the text.
      await control('appIdea').fill(agrees ? '不同意' : '同意')
      await control(agrees ? 'HqYesbtn' : 'HqNobtn').click()
      await answer(`您确定${opinion}会签?`, '是')
    }
    await sign()
    await answer('办理成功！')
    const [signed] = it.bodies(`flow/${service}`) as object[]
    expect(signed).toMatchObject({ instanceid, hqcommit: opinion, hqagree: agrees })
    // The flag is missing in just one of the four cases, agreeing on Apply; its mere presence is
    // checked, not its value.
    expect('UseOAuthAsUserInfo' in signed!).toBe(page === 'Examine' || !agrees)

    // This is the last signature, so signing leads to the choice of a step. On Apply a refusal
    // goes back to the earlier approver, while on Examine it still goes forward.
    await sign()
    const [step, person] = targets[stepKind]
    await control('bzpicker').click()
    await button(step).click()
    await screen.getByRole('radio', { name: person }).click()
    await control('done').click()
    await answer('办理成功！')
    expect(it.bodies('flow/process').at(-1)).toMatchObject({
      gonext: stepKind === 'next',
      flow_commit: opinion,
      isagree: String(agrees),
    })
  },
)

/**
 * `getMonth` counts from 0, so January gives 1月 after the addition. The name has to match the
 * current month to be found in the picker.
 */
const period = `${new Date().getFullYear()}年${new Date().getMonth() + 1}月`

test('a share is saved without a department code, whatever is stored', async () => {
  const it = await phone()
  const path = 'views/qelfyft/Apply'
  await user.openNew(it, path)
  await user.saveNew({ cw_period_name: period, cw_budget_name: '浙江省区' })
  await user.addRow('分摊明细', { fee_dep_name: '市场部', cw_budget_dtl_name: '培训费', fee_ft_je: '105' })
  const [share] = it.backend.tables.rows('oa_fee_ft_dtl')
  // Written into the table behind the form's back, so that an edit of another field can show that
  // the stored code is replaced by an empty one.
  share!.fee_dep_code = 'D01'
  await user.openAsHandler(it, path, 'qelfyft/Apply')
  await user.editRow('分摊明细', '市场部', { ft_zy: '讲师费' })
  expect(share).toMatchObject({ fee_dep_code: '', ft_zy: '讲师费' })
})

test('another department empties the subject of a share, and the same one keeps it', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelfyft/Apply')
  await user.saveNew({ cw_period_name: period, cw_budget_name: '浙江省区' })
  await user.openTab('分摊明细')
  await user.press('addchanp')
  await user.fill({ fee_dep_name: '浙江省区', cw_budget_dtl_name: '会议费', fee_ft_je: '105' })
  // Choosing the same department again is not a change, so the subject survives.
  await user.fill({ fee_dep_name: '浙江省区' })
  expect(user.valueShown('cw_budget_dtl_name')).toBe('会议费')
  await user.fill({ fee_dep_name: '人事行政部' })
  // The subject and its balance belong to the old department and go; the amount of the share was
  // typed by the user and stays. A display field without a value is not shown, hence `undefined`.
  expect(['cw_budget_dtl_name', 'km_je', 'fee_ft_je'].map(user.valueShown)).toEqual(['', undefined, '105'])
  await user.submitRow()
  // The emptied subject is sent as 0 and the emptied amounts as empty strings, so nothing of the
  // old subject reaches the server.
  expect(it.bodies('function/procedure').at(-1)).toMatchObject({
    FucParms: expect.arrayContaining([
      { FieldName: 'in_cw_budget_dtl_id', DBType: 'int', FieldValue: 0 },
      { FieldName: 'in_km_je', DBType: 'int', FieldValue: '' },
      { FieldName: 'in_apply_no_use_je', DBType: 'int', FieldValue: '' },
    ]),
  })
})
