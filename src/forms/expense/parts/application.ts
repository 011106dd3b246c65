import type { Row } from '../../../core/api/answers'
import { acceptedOrAlert, type ApiClient } from '../../../core/api/apiClient'
import { rowsWhere } from '../../../core/api/queries'
import type { Opener } from '../../../core/navigation/pickerOpeners'
import { pickFor, type PickerConfig } from '../../../fields/picker'
import { alert, choose, confirm, during } from '../../../platform/dialogs'
import { buttonFlags, deleted } from '../../../workflow/model'
import { finished, post, type FlowForm } from '../../../workflow/steps'
import { blocked, type Form, type FollowUp } from '../../engine'

/** The fee application that a reimbursement spends. While it is claimed, no other reimbursement can choose it. */
const applicationTable = { TableName: 'oa_fee_apply', PKFieldName: 'oa_fee_apply_id' }
const claimed = JSON.stringify({ approvestatus: -1 })
const free = JSON.stringify({ approvestatus: 6 })
const hasApplication = ({ oa_fee_apply_id }: Row) => Number(oa_fee_apply_id) > 0

/** Returns whether another reimbursement has already claimed the application; undefined if a request fails. */
async function isTaken(api: ApiClient, { oa_fee_apply_id, buzPKID }: Row) {
  const [applications, claims] = await Promise.all(
    ['oa_fee_apply', 'oa_fee_wipe'].map((table) =>
      rowsWhere(api, table, [['oa_fee_apply_id', '=', oa_fee_apply_id, 'int']]),
    ),
  )
  if (!applications || !claims) return
  return (
    applications.some(({ approvestatus }) => Number(approvestatus) === -1) &&
    claims.some((other) => other.oa_fee_apply_caption && String(other.oa_fee_wipe_id) !== String(buzPKID))
  )
}

/** Shows the application's title, which a reimbursement opened again doesn't have if its claim got lost. */
export async function showApplication({ api, record }: Pick<Form, 'api' | 'record'>) {
  record.xglc ||= record.oa_fee_apply_caption
  if (record.xglc || !hasApplication(record)) return
  const flows = await rowsWhere(api, 'oa_sp_v', [
    ['sp_file_lx', 'in', '费用申请,科室活动申请', 'varchar'],
    ['sp_file_id', 'in', String(record.oa_fee_apply_id), 'varchar'],
  ])
  if (flows) record.xglc ||= flows[0]?.sp_caption ?? `费用申请${String(record.oa_fee_apply_id)}`
}

/** How the form's field xglc (相关流程) chooses the application. */
export const applicationPicker = (opener: Opener): PickerConfig<Opener, 'xglc' | 'oa_fee_apply_id'> => ({
  opener,
  args: () => ['xglc', 0],
  toValues: ([{ in_sp_caption, buzPKID }]) => ({ xglc: in_sp_caption, oa_fee_apply_id: buzPKID }),
})

/** The server creates a reimbursement's lines only on the first save, from the application chosen then. */
export const offerApplication =
  (config: PickerConfig) =>
  async ({ isNew, record, formState }: Pick<Form, 'isNew' | 'record' | 'formState'>) => {
    if (!isNew.value || hasApplication(record)) return
    const [choosing, saving] = [{ text: '去选择' }, { text: '仍要保存' }]
    const title = '还没有选择相关流程，保存后将不能再添加报销明细。'
    const answer = await choose([choosing, saving], { title })
    if (answer === saving) return
    if (answer === choosing) void pickFor('xglc', config, formState, {})
    return blocked
  }

/** The application's title is stored in the same batch as the claim, so it shows whether the claim was made. */
export const claim: FollowUp = {
  isMissing: ({ record }) => hasApplication(record) && !record.oa_fee_apply_caption,
  async send(form) {
    const { api, key, record } = form
    const taken = await during('保存中...', () => isTaken(api, record))
    if (taken) return alert('相关的费用申请已用于其他报销单，请删除本单')
    if (taken === undefined) return
    await during('保存中...', () => showApplication(form))
    const { oa_fee_apply_id, xglc: oa_fee_apply_caption } = record
    if (!oa_fee_apply_caption) return
    const BuzData = [
      { ...applicationTable, BuzPKID: oa_fee_apply_id, BuzJSON: claimed },
      {
        TableName: 'oa_fee_wipe',
        PKFieldName: 'oa_fee_wipe_id',
        BuzPKID: key(),
        BuzJSON: JSON.stringify({ oa_fee_apply_caption }),
      },
    ]
    const outcome = await during('保存中...', () => api.newauth('buzbatchupdate_url', { BuzData }))
    if (await acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' }))
      Object.assign(record, { oa_fee_apply_caption })
  },
}

/** Deletes a reimbursement, then releases its application. If only the release fails, a retry repeats only that. */
export async function deleteAndRelease(form: FlowForm) {
  const { api, page, model } = form
  const { wfmodel, dataModel: record } = model as typeof model & { dataModel: Row }

  async function release(): Promise<boolean> {
    // An application that was never claimed here can belong to another reimbursement by now.
    const taken = hasApplication(record) && !record.oa_fee_apply_caption && (await isTaken(api, record))
    if (taken === undefined) return false
    if (hasApplication(record) && !taken) {
      const freed = { ...applicationTable, BuzPKID: record.oa_fee_apply_id, BuzJSON: free }
      const outcome = await during('流程处理中...', () => api.newauth('buzupdate_url', freed))
      if (!(await acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' }))) return false
    }
    await finished(form, '删除成功！')
    return true
  }

  if (wfmodel.flow_status_name === deleted) return void (await release())
  if (!(await confirm('是否删除？'))) return
  await post(form, 'wf_flowdelete_url', { instanceid: wfmodel.flow_instanceid }, () => {
    wfmodel.flow_status_name = deleted
    Object.assign(model, buttonFlags([], {}), { btn_showDel: true })
    page.beforeBack(async () => (await release()) || confirm('相关的费用申请还没有释放，仍要离开吗？'))
    return release()
  })
}
