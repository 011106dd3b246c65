/*
 * Takes a daily plan from its applicant to the approver and checks what the approver can change
 * there. Both tests start from atApprover(), which leaves the approver's page open on a plan with
 * one visit. They compare the calls made to the legacy controller, the stored rows and the message
 * shown when a step is blocked.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  editRow,
  expectWrites,
  fill,
  member,
  newest,
  openAsHandler,
  openNew,
  openTab,
  press,
  reply,
  saveNew,
  sendOn,
  stored,
  takeStep,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'

const path = 'views/rbfjh/Apply'

/**
 * The visit is added before sending on, because the plan can't be forwarded without one.
 */
async function atApprover() {
  const it = await phone()
  await openNew(it, path)
  await saveNew({ jh_date: '2026-12-30' })
  await addRow('拜访明细', { visit_object: '王主任', visit_goal: '介绍新规格' })
  await sendOn()
  await openAsHandler(it, path)
  return it
}

const oa_day_visit_jh_dtl_id = stored('oa_day_visit_jh_dtl', 'oa_day_visit_jh_dtl_id')

test('the approver edits the visits embedded in the plan, and cannot forward it without any', async () => {
  const it = await atApprover()
  await expectWrites(
    it,
    member('rbfjh/updateSubInfo', {
      oa_day_visit_jh_dtl_id,
      oa_day_visit_jh_id: newest('oa_day_visit_jh'),
      visit_object: '王主任',
      visit_goal: '催回款',
    }),
    () => editRow('拜访明细', '王主任', { visit_goal: '催回款' }),
  )
  // Only the new plan fetched its rows, after its save and after a row was added, and its log, after its save.
  const counts = ['rbfjh/GetJHMXList', 'UOL/GetBuzDataLog'].map(
    (member) => it.bodies(`WebAPI/api/${member}`).length,
  )
  // A third list request would mean that the approver's page had fetched visits it already
  // received with the plan.
  expect(counts).toEqual([2, 1])

  // This removes the plan's only visit, so the next step must stop with the approver's own
  // message.
  await expectWrites(it, member('rbfjh/delSubInfo', { oa_day_visit_jh_dtl_id }), () => press('删除'))
  await press('nextbtn')
  await reply('请填写产品！')
})

test("a date picked by the approver retitles the plan with the applicant's name, also in the flow", async () => {
  const it = await atApprover()
  await openTab('基本信息')
  await fill({ jh_date: '2026-12-31' })
  await takeStep('nextbtn', { person: '' })
  // The name is the applicant's, although the approver picked the date.
  const title = '陈晓雯日拜访问计划(2026-12-31)'
  expect(it.backend.tables.rows('oa_day_visit_jh')).toMatchObject([
    { jh_date: '2026-12-31', in_sp_caption: title, in_makeman_name: '陈晓雯' },
  ])
  // The request is searched as text, so the check doesn't depend on where in it the title sits.
  // The last call is the approver's own step.
  expect(JSON.stringify(it.bodies('WebAPI/api/WorkFlow/WorkFlowDeal').at(-1))).toContain(title)
})
