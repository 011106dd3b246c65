import { listOf, type Row } from '../../../core/api/answers'
import type { ApiClient } from '../../../core/api/apiClient'
import { tableQuery } from '../../../core/api/queries'
import type { UserInfo } from '../../../core/auth/logins'
import { isSameValue } from '../../../core/utils/values'
import type { Page } from '../../../pages/pages'
import { hasEnded, type FlowIdea } from '../../../workflow/model'

/** The ids of the to-do, which the exam's pages pass to each other. */
export const toDoIds = ({ extras }: Page) =>
  Object.fromEntries(
    ['flow_instanceid', 'flow_versionid', 'flow_bookmark', 'flow_todolistid', 'flow_id'].map((name) => [
      name,
      extras[name] ?? '',
    ]),
  )

/** What decides whether a paper can still be answered. */
interface Progress {
  status?: string
  ideas?: readonly FlowIdea[]
  user?: UserInfo
}

/**
 * A paper can be answered until its flow has ended or the user has dealt with it, which a list that was not
 * refreshed doesn't know yet.
 */
export const isClosedFor = ({ status, ideas = [], user }: Progress) =>
  hasEnded(status) ||
  !![...ideas].reverse().find((idea) => idea.approver_employee_name === user?.employeeName)?.finishedtime

/** The stored answers to a paper; undefined if they could not be loaded. */
export async function readAnswers(api: ApiClient, oa_question_id: unknown) {
  const query = tableQuery('oa_question_dtl', [['oa_question_id', '=', oa_question_id, 'int']])
  const outcome = await api.newauth('listquery_url', query)
  return outcome.is === 'accepted' ? listOf(outcome.answer) : undefined
}

/** Whether another employee wrote these answers. A later handler of the flow may only read them. */
export function areByAnother(rows: readonly Row[], user?: UserInfo) {
  const author = rows.find(({ employee_id }) => Number(employee_id))?.employee_id
  return !!author && !!user && !isSameValue(author, user.employeeID)
}
