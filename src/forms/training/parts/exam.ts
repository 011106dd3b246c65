import { listOf } from '../../../core/api/answers'
import type { ApiClient } from '../../../core/api/apiClient'
import { tableQuery } from '../../../core/api/queries'
import type { Page } from '../../../pages/pages'
import { hasEnded } from '../../../workflow/model'

/** The ids of the to-do, which the exam's pages pass to each other. */
export const toDoIds = ({ extras }: Page) =>
  Object.fromEntries(
    ['flow_instanceid', 'flow_versionid', 'flow_bookmark', 'flow_todolistid', 'flow_id'].map((name) => [
      name,
      extras[name] ?? '',
    ]),
  )

/** A paper is editable only when opened from a to-do, and only until its flow has ended. */
export const isClosedFor = ({ extras }: Page, status?: string) => !extras.flow_todolistid || hasEnded(status)

/** The stored answers to a paper; undefined if they could not be loaded. */
export async function readAnswers(api: ApiClient, oa_question_id: unknown) {
  const query = tableQuery('oa_question_dtl', [['oa_question_id', '=', oa_question_id, 'int']])
  const outcome = await api.newauth('listquery_url', query)
  return outcome.is === 'accepted' ? listOf(outcome.answer) : undefined
}
