import { confirm, during } from '../platform/dialogs'
import type { Answer } from '../core/api/answers'
import { answerOf } from '../core/api/apiClient'
import { step, type FlowForm } from './steps'
import { decide } from './opinion'

/**
 * Where the last countersigner takes a request with which he disagrees: on, as if he agreed, or back.
 * With `approvers` it goes on too, but only the people whom he chooses are sent; the engine picks the step.
 */
export type Countersign = keyof typeof ways

const next = {
  url: 'wf_flowhqpc_url',
  isLast: ({ executedModel }: Answer) => executedModel === true,
} as const

const ways = {
  next,
  approvers: next,
  back: {
    url: 'wf_flowhqpc2_url',
    isLast: ({ executedModel, executedAddion }: Answer) =>
      executedModel === true && executedAddion === '最后会签',
  },
} as const

/** Records a countersigner's decision. The last one chooses a step for the request instead. */
export async function countersign(form: FlowForm, way: Countersign, hqagree: boolean, goOn: () => unknown) {
  if (!(await confirm(hqagree ? '您确定同意会签?' : '您确定不同意会签?'))) return
  const { api, model } = form
  const { wfmodel } = model
  // The button decides, whatever the picker of agreements said; so every step that follows says the same.
  decide(wfmodel, hqagree)
  const request = {
    instanceid: wfmodel.flow_instanceid,
    bookmarkname: wfmodel.flow_bookmark,
    CurrentToDoListID: wfmodel.flow_todolistid,
    hqcommit: wfmodel.appIdea,
    hqagree,
    ...((way !== 'back' || !hqagree) && { UseOAuthAsUserInfo: true }),
  }
  const { url, isLast } = ways[way]
  const outcome = await during('流程处理中...', () => api.newauth('wf_ishqlastapprovers_url', request))
  const answer = await answerOf(outcome)
  if (answer) return isLast(answer) ? goOn() : step(form, url, request)
}
