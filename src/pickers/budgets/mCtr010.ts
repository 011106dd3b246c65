/*
 * Offers approved fee applications as workflow rows. On the `qelselect` path the user's
 * application ids are fetched first and then used to look up their flows, whose fields are renamed
 * to those the legacy list uses. The `select` path gets its rows from one legacy call, so both
 * share the same text and note.
 */
import { day } from '../../core/utils/dates'
import { acceptedOrAlert, type ApiClient } from '../../core/api/apiClient'
import { tableQuery } from '../../core/api/queries'
import { acceptedRows, type Outcome } from '../../core/api/transport'
import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { withUser } from '../engine/user'

const approvedApplications = (api: ApiClient, employeeID: unknown) =>
  api.newauth(
    'listquery_url',
    tableQuery('oa_fee_apply_union_v', [
      ['approvestatus', 'in', '5,6', 'integer'],
      ['employee_id', '=', employeeID, 'integer'],
    ]),
  )

/** Fetches the flows of fee applications, mapped to the field names that reimbursement forms expect. */
async function flowsOf(api: ApiClient, applications: readonly unknown[]): Promise<Outcome> {
  // The -1 closes the list of ids: applications 12 and 15 are sent as "12,15,-1".
  const outcome = await api.newauth(
    'listquery_url',
    tableQuery('oa_sp_v', [
      ['sp_file_lx', 'in', '费用申请,科室活动申请', 'varchar'],
      ['sp_file_id', 'in', [...applications, -1].join(), 'varchar'],
    ]),
  )
  await acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' })
  // A lost outcome goes back before the mapping, so it is not turned into an accepted list.
  if (outcome.is === 'lost') return outcome
  const flows = acceptedRows(outcome).map((flow) => ({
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
export default pickerPage({
  title: '选择相关流程',
  rows: {
    qelselect: withUser(async ({ api, state: { employeeID } }) => {
      const outcome = await approvedApplications(api, employeeID)
      const rows = acceptedRows(outcome)
      const applications = rows.map(({ oa_fee_apply_id }) => oa_fee_apply_id)
      // Without applications the first outcome is returned as it is and no second request is sent,
      // so a failure of the first query also stays visible to the picker.
      return applications.length ? flowsOf(api, applications) : outcome
    }),
    select: fromLegacyServer('Common/GetLCList', () => ({ workflowType: '费用申请', workflowStatus: 2 })),
  },
  text: ({ in_sp_caption }) => joinTexts(in_sp_caption),
  note: ({ in_assistant_lx, applyTime, approveStatusDisplay }) =>
    joinTexts(in_assistant_lx, day(applyTime), approveStatusDisplay),
  loadErrorMessage: '获取流程列表失败！',
  required: '请选择流程！',
  callback: 'mCtr010CallBack',
})
