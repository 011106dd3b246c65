import { rowsOf, type Row } from '../core/api/answers'
import { ignoreLost } from '../core/api/networkErrors'
import { signedInUser } from '../core/api/baseInfo'
import type { FlowActions } from '../core/async/flowActions'
import { confirmRetry } from '../core/auth/entrance'
import { acceptedOrAlert, type ApiClient, type ApiUrl } from '../core/api/apiClient'
import { acceptedRow, isUnconfirmed } from '../core/api/transport'
import { isSameValue, textOf } from '../core/utils/values'
import { findPage, fire, type Page } from '../pages/pages'
import { alert, confirm, during } from '../platform/dialogs'
import { hasEnded, type FlowIdea, type FlowModel } from './model'
import { getflowbtns, ownRequests } from './wf'

/** A form whose request goes through a workflow. */
export interface FlowForm {
  api: ApiClient
  page: Page
  model: FlowModel
  flowActions: FlowActions
}

/** The body of a step request, which a step page hands to the form and the form posts to the engine. */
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

/** Shows the success message, refreshes the to-do list and closes the form. */
export async function finished({ page }: FlowForm, message: string) {
  await alert(message)
  fire(findPage('toberead'), 'freshlist')
  page.close()
}

const fetchHeader = ({ api, model }: Pick<FlowForm, 'api' | 'model'>) =>
  api.newauth('flowinfo_url', { instanceid: model.wfmodel.flow_instanceid })

const isFinished = ({ finishedtime }: FlowIdea) => !!finishedtime

/** A step as the history shows it. */
interface TakenStep {
  by: string
  /** Its direction and opinion, under their names in a step request. */
  request: Row
  /** Where it leads: to some of these people, or to the end. Left out where that isn't known. */
  people?: readonly unknown[]
  ends?: boolean
}

/**
 * Whether `history` has an entry of this step that `before` hasn't. The user may have taken another step on another
 * device, but that has led elsewhere.
 */
export function showsStep(
  history: readonly FlowIdea[],
  before: readonly FlowIdea[],
  { by, request, people = [], ends }: TakenStep,
  isDone = isFinished,
): boolean {
  const isMatch = (idea: FlowIdea) =>
    isDone(idea) &&
    idea.approver_employee_name === by &&
    (request.gonext === undefined || request.gonext === !Number(idea.isrollback)) &&
    textOf(idea.flow_commit).includes(textOf(request.flow_commit ?? request.hqcommit).trim())
  // The order of countersigners is unknown, and a name may come with its department.
  const isTarget = (idea: FlowIdea) =>
    !people.length || people.some((name) => textOf(name).includes(idea.approver_employee_name))
  const positions = history.flatMap((idea, position) => (isMatch(idea) ? position : []))
  return positions.slice(before.filter(isMatch).length).some((position) => {
    const later = history.slice(position + 1)
    return !later.length || (!ends && later.some(isTarget))
  })
}

/**
 * Returns a check for whether this step has been taken since now; it returns undefined if that is unknown. If the
 * server refuses the check, a retry is allowed and the server validates it.
 */
export function stepCheck({ api, model }: Pick<FlowForm, 'api' | 'model'>, request: Row, ends = false) {
  const before = model.wfdeallist
  const hadEnded = hasEnded(model.wfmodel.flow_status_name)
  return async () => {
    const outcome = await fetchHeader({ api, model })
    if (isUnconfirmed(outcome)) return
    const header = acceptedRow(outcome)
    if (!header) return false
    const user = await signedInUser(api)
    if (!user) return
    if (ends && !hasEnded(header.flow_status_name)) return false
    const history = rowsOf<FlowIdea>(header.flowIdeas)
    const people = rowsOf(request.NextApprovers).flatMap((person) => person.approver_employee_name ?? [])
    if (showsStep(history, before, { by: user.employeeName, request, people })) return true
    // Ending a flow may leave no history entry. If there is a new one here, it is from another action.
    const hasNewEntry = history.filter(isFinished).length > before.filter(isFinished).length
    return ends && !hadEnded && !hasNewEntry
  }
}

/**
 * Whether the request was deleted. A server that refuses to show it may refuse everything, so the user's own list decides
 * then.
 */
async function isDeleted({ api, model }: FlowForm) {
  const outcome = await fetchHeader({ api, model })
  if (outcome.is === 'lost') return undefined
  if (outcome.is === 'accepted') return !acceptedRow(outcome)
  const own = await ownRequests(api, model.dataModel.flow_fileno)
  return own && !own.some(({ instanceid }) => isSameValue(instanceid, model.wfmodel.flow_instanceid))
}

/** Lets a form save what the user has entered, now that they have confirmed a step. Returns whether to take it. */
export const saveBeforeStep = async (page?: Page) => (await page?.answers.beforeStep?.('')) !== false

/** Posts a step. `done` follows once it is known to have been taken; until then the form stays as it is. */
export async function post(
  form: FlowForm,
  url: ApiUrl,
  request: Row,
  done: () => Promise<unknown>,
  ends = false,
) {
  // Only then create `stepCheck`: it remembers the history, which the save may have reloaded.
  if (!(await saveBeforeStep(form.page))) return
  await form.flowActions.run({
    send: () => form.api.newauth(url, request),
    isDone: url === 'wf_flowdelete_url' ? () => isDeleted(form) : stepCheck(form, request, ends),
    done,
    failed: acceptedOrAlert,
  })
}

export const step = (form: FlowForm, url: ApiUrl, request: StepRequest, message = '办理成功！') =>
  post(form, url, request, () => finished(form, message))

/** Sends the request forward. `after` runs on success and may return another success message. */
export const NewGoNext = (form: FlowForm, request: StepRequest, after?: () => Promise<string | void>) =>
  post(form, 'wf_flowprocess_url', request, async () => finished(form, (await after?.()) || '办理成功！'))
/** Return and withdraw. */
export const NewGoBack = (form: FlowForm, request: StepRequest) => NewGoNext(form, request)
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

/**
 * Sends the request to its readers. If the answer got lost, they may have it, so the user decides whether to repeat that.
 */
export async function sendToReaders(
  { api, page }: Pick<FlowForm, 'api' | 'page'>,
  distribution: Distribution,
  question = '还不能确认分发是否成功。',
): Promise<boolean> {
  const send = async () => ignoreLost(() => api.newauth('wf_flowdis_url', distribution))
  const outcome = await during('流程处理中...', send)
  const isRepeated = outcome.is === 'lost' && (await confirmRetry(page, question))
  return isRepeated ? sendToReaders({ api, page }, distribution, question) : acceptedOrAlert(outcome)
}

/** Ends the flow, unless it has ended, and then sends the request to its readers. */
async function endFlow(form: FlowForm, url: ApiUrl, distribution: Distribution, message: string) {
  const { api, model } = form
  const { wfmodel } = model
  const distributes = distribution.DisToReadUsers.length > 0

  async function distribute() {
    if (await sendToReaders(form, distribution, '流程已经结束，还不能确认分发是否成功。'))
      return finished(form, '分发成功！')
    await getflowbtns(api, model, url === 'wf_freeflowend_url')
  }

  function ended() {
    if (!distributes) return finished(form, message)
    // If the distribution fails, a retry must not end the flow again.
    wfmodel.flow_status_name = '结束'
    fire(findPage('toberead'), 'freshlist')
    return distribute()
  }

  if (distributes && hasEnded(wfmodel.flow_status_name)) {
    if (await saveBeforeStep(form.page)) await distribute()
    return
  }
  const request = {
    CurrentToDoListID: wfmodel.flow_todolistid,
    instanceid: wfmodel.flow_instanceid,
    bookmarkname: wfmodel.flow_bookmark,
    flow_commit: wfmodel.appIdea,
    isagree: wfmodel.oaSPYJValue,
    ...(url === 'wf_freeflowend_url' && api.profile.freeEndNamesUser && { UseOAuthAsUserInfo: true }),
    gonext: true,
  }
  await post(form, url, request, ended, true)
}

export const NewOverStep = (form: FlowForm, distribution: Distribution) =>
  endFlow(form, 'wf_flowprocess_url', distribution, '结束成功！')
export const FreeOverStep = (form: FlowForm, distribution: Distribution) =>
  endFlow(form, 'wf_freeflowend_url', distribution, '流程结束成功！')

/** Deletes a request without asking for confirmation. */
export const deleteAtOnce = (form: FlowForm, message = '删除成功！') =>
  step(form, 'wf_flowdelete_url', { instanceid: form.model.wfmodel.flow_instanceid }, message)

export async function GoDelete(form: FlowForm) {
  if (await confirm('您确定删除吗?')) await deleteAtOnce(form, '办理成功！')
}

/** Ends the flow by force. */
export async function GoTerm(form: FlowForm) {
  const { flow_instanceid, appIdea, oaSPYJValue } = form.model.wfmodel
  if (!(await confirm('您确定结束此流程吗?'))) return
  const request = { instanceid: flow_instanceid, flow_commit: appIdea, isagree: oaSPYJValue }
  await post(form, 'wf_flowtem_url', request, () => finished(form, '办理成功！'), true)
}
