import { alert, confirm, during } from '../platform/dialogs'
import { findPage, fire, type Page } from '../pages/pages'
import { accepted, type Office, type OfficeUrl } from '../core/office'
import { getflowbtns } from './wf'
import type { FlowModel } from './model'

/** A form whose request a step moves. */
export interface FlowForm {
  office: Office
  page: Page
  model: FlowModel
}

/** One step of a flow, as a step page hands it to the form and the engine takes it. */
export type StepRequest = Record<string, unknown>

/** Readers and a notice for them. */
export interface Distribution extends StepRequest {
  FlowInstanceID: string | number
  NotiContent: string
  DisToReadUsers: readonly Approver[]
}

export interface Approver {
  approver_employee_id: string | number
  approver_employee_name: string
}

/** Tells the user that his request has moved, and leaves it. */
export async function finished({ page }: FlowForm, message: string) {
  await alert(message)
  fire(findPage('toberead'), 'freshlist')
  page.close()
}

/** Posts a step; the form closes when the engine accepts it and stays as it is when not. */
export async function step(form: FlowForm, url: OfficeUrl, request: StepRequest, message = '办理成功！') {
  const outcome = await during('流程处理中...', () => form.office.newauth(url, request))
  if (await accepted(outcome)) await finished(form, message)
}

export const NewGoNext = (form: FlowForm, request: StepRequest) => step(form, 'wf_flowprocess_url', request)
/** Return and withdraw. */
export const NewGoBack = NewGoNext
export const FreeGoNext = (form: FlowForm, request: StepRequest) =>
  step(form, 'wf_freeflowprocess_url', request)

/** The last countersigner's decision together with the approvers of the next step. */
export const NewhqGoNext = (form: FlowForm, request: StepRequest) =>
  step(form, 'wf_flowprocess_url', {
    instanceid: request.instanceid,
    bookmarkname: request.bookmarkname,
    CurrentToDoListID: request.CurrentToDoListID,
    hqcommit: request.flow_commit,
    hqagree: request.isagree !== 'false',
    UseOAuthAsUserInfo: true,
    NextApprovers: request.NextApprovers,
  })

const ended = new Set(['结束', '强制结束'])

/** Ends the flow, unless it has ended, and then sends the request to its readers. */
async function over(form: FlowForm, url: OfficeUrl, distribution: Distribution, message: string) {
  const { office, model } = form
  const { wfmodel } = model
  const distributes = distribution.DisToReadUsers.length > 0
  if (!(distributes && ended.has(wfmodel.flow_status_name))) {
    const outcome = await during('流程处理中...', () =>
      office.newauth(url, {
        CurrentToDoListID: wfmodel.flow_todolistid,
        instanceid: wfmodel.flow_instanceid,
        bookmarkname: wfmodel.flow_bookmark,
        flow_commit: wfmodel.appIdea,
        isagree: wfmodel.oaSPYJValue,
        ...(url === 'wf_freeflowend_url' && office.profile.freeEndNamesUser && { UseOAuthAsUserInfo: true }),
        gonext: true,
      }),
    )
    if (!(await accepted(outcome))) return
    if (!distributes) return finished(form, message)
    // Should the distribution fail, the next try must not end the flow again.
    wfmodel.flow_status_name = '结束'
    fire(findPage('toberead'), 'freshlist')
  }
  const outcome = await during('流程处理中...', () => office.newauth('wf_flowdis_url', distribution))
  if (await accepted(outcome)) await finished(form, '分发成功！')
  else await getflowbtns(office, model)
}

export const NewOverStep = (form: FlowForm, distribution: Distribution) =>
  over(form, 'wf_flowprocess_url', distribution, '结束成功！')
export const FreeOverStep = (form: FlowForm, distribution: Distribution) =>
  over(form, 'wf_freeflowend_url', distribution, '流程结束成功！')

/** Deletes a request without a question. */
export const deleteAtOnce = (form: FlowForm, message = '删除成功！') =>
  step(form, 'wf_flowdelete_url', { instanceid: form.model.wfmodel.flow_instanceid }, message)

export async function GoDelete(form: FlowForm) {
  if (await confirm('您确定删除吗?')) await deleteAtOnce(form, '办理成功！')
}

/** Ends the flow by force. */
export async function GoTerm(form: FlowForm) {
  const { flow_instanceid, appIdea, oaSPYJValue } = form.model.wfmodel
  if (!(await confirm('您确定结束此流程吗?'))) return
  await step(form, 'wf_flowtem_url', {
    instanceid: flow_instanceid,
    flow_commit: appIdea,
    isagree: oaSPYJValue,
  })
}
