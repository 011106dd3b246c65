import { hasEnded } from '../../../workflow/model'
import type { Form } from '../../engine'
import { isWithApplicant } from '../../engine/lock'

/**
 * An `onLoad` hook for an approver's page. The server's to-do list may open it for a request that was returned
 * to its applicant, who corrects it on the start page.
 */
export function correctOnStartPage({ page, flow }: Pick<Form, 'page' | 'flow'>) {
  if (!flow || !page.extras.flow_todolistid || hasEnded(flow.status())) return
  if (!isWithApplicant({ ideas: flow.ideas(), applicant: flow.applicant().name })) return
  page.open('Apply', page.extras, { id: page.id })
  page.close()
}
