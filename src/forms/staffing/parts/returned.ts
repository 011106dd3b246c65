import { hasEnded } from '../../../workflow/model'
import type { Form } from '../../engine'

/**
 * An `onLoad` hook for an approver's page. The server's to-do list may open it for a request that was returned
 * to its applicant, who corrects it on the start page.
 */
export function correctOnStartPage({ page, flow }: Pick<Form, 'page' | 'flow'>) {
  if (!flow || !page.extras.flow_todolistid || hasEnded(flow.status())) return
  const handlers = flow.ideas().map(({ approver_employee_name }) => approver_employee_name)
  const isReturned =
    handlers.length > 1 && [handlers[0], handlers.at(-1)].every((name) => name === flow.applicant().name)
  if (!isReturned) return
  page.open('Apply', page.extras, { id: page.id })
  page.close()
}
