/*
 * Lists the user's approved fee applications as workflow rows. In the qelselect folder this takes
 * two queries: the first finds the applications, and flowsOf then looks up the flows by their ids.
 * The select folder gets its list with one request. The columns are renamed to those that text and
 * note read.
 */
import { rowsOf } from '../core/answers'
import { day } from '../core/dates'
import { accepted, type Office } from '../core/office'
import { tableQuery } from '../core/queries'
import { acceptedRows, type Outcome } from '../core/transport'
import { picker, words } from './engine/definition'
import { fromFirstServer } from './engine/sources'
import { ofUser } from './engine/user'

const approvedApplications = (office: Office, employeeID: number) =>
  office.newauth(
    'listquery_url',
    tableQuery('oa_fee_apply_union_v', [
      ['approvestatus', 'in', '5,6', 'integer'],
      ['employee_id', '=', employeeID, 'integer'],
    ]),
  )

/** The flows of some fee applications, with the fields that reimbursements know them by. */
async function flowsOf(office: Office, applications: readonly unknown[]): Promise<Outcome> {
  // The ids are joined with commas and always end in -1: applications 12 and 15 are sent as
  // "12,15,-1".
  const outcome = await office.newauth(
    'listquery_url',
    tableQuery('oa_sp_v', [
      ['sp_file_lx', 'in', '费用申请,科室活动申请', 'varchar'],
      ['sp_file_id', 'in', [...applications, -1].join(), 'varchar'],
    ]),
  )
  await accepted(outcome, { first: 'errorMsgTxt' })
  // The user has read why they were refused, and may ask again.
  if (outcome.is !== 'accepted') return { is: 'lost', status: 0 }
  // Since sp_file_id was matched against the application ids, buzPKID holds the application's id,
  // while oa_sp_id remains the flow's own.
  const flows = rowsOf(outcome.answer).map((flow) => ({
    in_sp_caption: flow.sp_caption,
    buzPKID: flow.sp_file_id,
    in_makeman_name: flow.makeman_name,
    in_assistant_lx: flow.sp_file_lx,
    approveStatusDisplay: flow.flow_status_name,
    applyTime: flow.make_date,
    fileno: flow.file_no,
    oa_sp_id: flow.oa_sp_id,
  }))
  return { is: 'accepted', answer: { executedModel: flows } }
}

/** The user's approved fee applications, which a reimbursement refers to. */
export default picker({
  title: '选择相关流程',
  rows: {
    qelselect: ofUser(({ employeeID }) => async ({ office }) => {
      const outcome = await approvedApplications(office, employeeID)
      const rows = acceptedRows(outcome)
      const applications = rows.map(({ oa_fee_apply_id }) => oa_fee_apply_id)
      // Without ids the second query is skipped and the first outcome is returned unchanged, so
      // its kind and answer still reach the picker.
      return applications.length ? flowsOf(office, applications) : outcome
    }),
    select: fromFirstServer('Common/GetLCList', () => ({ workflowType: '费用申请', workflowStatus: 2 })),
  },
  text: ({ in_sp_caption }) => words(in_sp_caption),
  note: ({ in_assistant_lx, applyTime, approveStatusDisplay }) =>
    words(in_assistant_lx, day(applyTime), approveStatusDisplay),
  refused: '获取流程列表失败！',
  missing: '请选择流程！',
  callback: 'mCtr010CallBack',
})
