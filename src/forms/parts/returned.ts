import { stack } from '../../pages/pages'
import { hasEnded } from '../../workflow/model'
import type { Form } from '../engine'
import { isWithApplicant } from '../engine/lock'

/**
 * An `onLoad` hook for an approver's page. The server's to-do list may open it for a request that was returned
 * to its applicant, who corrects it on the start page.
 */
export function correctOnStartPage({ page, flow }: Pick<Form, 'page' | 'flow'>) {
  if (!flow || !page.extras.flow_todolistid || hasEnded(flow.status())) return
  const ideas = flow.ideas()
  if (!isWithApplicant({ ideas, applicant: flow.applicant().name })) return
  // Applicants may also have to approve their own request, at a later step.
  if (ideas.at(-1)?.actname !== ideas[0]?.actname) return
  // The user may have left while the request was loading.
  if (!stack.includes(page)) return
  page.open('Apply', page.extras, { id: page.id })
  page.close()
}
