import { confirm, during } from '../platform/dialogs'
import type { Answer } from '../core/api/answers'
import { answerOrAlert } from '../core/api/apiClient'
import { saveBeforeStep, step, type FlowForm } from './steps'
import { decide } from './opinion'

/**
 * Where a request goes when the last countersigner disagrees: forward, as if they had agreed, or back. With
 * `approvers` it also goes forward, but only the chosen people are sent; the engine picks the step.
 */
export type Countersign = keyof typeof modes

const next = {
  url: 'wf_flowhqpc_url',
  isLast: ({ executedModel }: Answer) => executedModel === true,
} as const

const modes = {
  next,
  approvers: next,
  back: {
    url: 'wf_flowhqpc2_url',
    isLast: ({ executedModel, executedAddion }: Answer) =>
      executedModel === true && executedAddion === '最后会签',
  },
} as const

/** Records a countersigner's decision. The last one chooses a step for the request instead. */
export async function countersign(
  form: FlowForm,
  mode: Countersign,
  hqagree: boolean,
  chooseStep: () => unknown,
) {
  if (!(await confirm(hqagree ? '您确定同意会签?' : '您确定不同意会签?'))) return
  const { api, model, page } = form
  if (!(await saveBeforeStep(page))) return
  const { wfmodel } = model
  // The button overrides the agreement picker, so that any following step sends the same decision.
  decide(wfmodel, hqagree)
  const request = {
    instanceid: wfmodel.flow_instanceid,
    bookmarkname: wfmodel.flow_bookmark,
    CurrentToDoListID: wfmodel.flow_todolistid,
    hqcommit: wfmodel.appIdea,
    hqagree,
    ...((mode !== 'back' || !hqagree) && { UseOAuthAsUserInfo: true }),
  }
  const { url, isLast } = modes[mode]
  const outcome = await during('流程处理中...', () => api.newauth('wf_ishqlastapprovers_url', request))
  const answer = await answerOrAlert(outcome)
  if (answer) return isLast(answer) ? chooseStep() : step(form, url, request)
}
