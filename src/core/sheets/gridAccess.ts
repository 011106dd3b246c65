import { alert } from '../../platform/dialogs'
import { listOf, type Answer, type Row } from '../api/answers'
import { usableToken, xCheckToken } from '../auth/logins'
import { errorReporter } from '../api/networkErrors'
import { answerOrAlert } from '../api/apiClient'
import { getSettings } from '../settings'
import type { SheetUrl } from './access'
import { reportLost, send, type Outcome } from '../api/transport'
import { textOf } from '../utils/values'

/** The grid services take form data instead of JSON, and respond without the usual envelope. */

interface GridAnswer extends Answer {
  data?: unknown
  upload?: { id?: unknown }
  error?: string | null
  fieldErrors?: { name: string; status: string }[] | null
}

/** Flattens nested values into names such as SQLQueryFields[0][Value]. */
const entriesOf = (value: unknown, name = ''): [string, string][] =>
  typeof value === 'object' && value !== null
    ? Object.entries(value).flatMap(([key, inner]) => entriesOf(inner, name ? `${name}[${key}]` : key))
    : [[name, textOf(value)]]

function formOf(request: Row, file?: File) {
  const entries = entriesOf(request)
  if (!file) return new URLSearchParams(entries)
  const form = new FormData()
  for (const entry of entries) form.append(...entry)
  form.append('upload', file)
  return form
}

const errorOf = ({ error, fieldErrors, errorMsg }: GridAnswer) =>
  error || fieldErrors?.map(({ status }) => status).join('\n') || errorMsg

/** A removal may get an empty response, so anything without an error counts as accepted. */
const accepts = (answer: GridAnswer) => !errorOf(answer) && answer.isSucceed !== false

/** Posts a grid request and converts the response to the usual envelope. A lost request is reported here. */
export async function dataTablePost(url: SheetUrl, request: Row, file?: File): Promise<Outcome> {
  if (!xCheckToken()) return { is: 'lost', status: 0 }
  const report = errorReporter()
  const address = String(getSettings().jqviews[url])
  const authorization = `Bearer ${usableToken()}`
  const allowsBlank = request.action === 'remove'
  const outcome = await send(
    { url: address, body: formOf(request, file), authorization, allowsBlank },
    accepts,
  )
  if (outcome.is === 'lost') {
    report(() => alert(`请求:${address}错误,${JSON.stringify({ status: outcome.status })}`))
    return outcome
  }
  const answer: GridAnswer = outcome.answer
  return { is: outcome.is, answer: { executedModel: answer.data, errorMsg: errorOf(answer) } }
}

/** Which rows a grid requests; by default all. */
export interface GridView {
  columns: readonly string[]
  orderBy: string
  descending?: boolean
  page?: { index: number; size: number }
  search?: string
}

/** Fetches the rows of a grid. On failure, shows the error and returns undefined. */
export async function readGrid(
  url: SheetUrl,
  { columns, orderBy, descending, page, search = '' }: GridView,
  extraFields: Row,
): Promise<Row[] | undefined> {
  const outcome = await dataTablePost(url, {
    draw: 1,
    // The first column is the row selector.
    columns: ['', ...columns].map((data) => ({ data, name: '', searchable: !!data, orderable: !!data })),
    order: [{ column: columns.indexOf(orderBy) + 1, dir: descending ? 'desc' : 'asc' }],
    start: page ? page.index * page.size : 0,
    length: page?.size ?? -1,
    search: { value: search, regex: false },
    ...extraFields,
  })
  const answer = await answerOrAlert(outcome)
  // Only null means that there are no rows.
  if (answer && answer.executedModel === undefined) return void reportLost({ is: 'lost', status: 200 })
  return answer && listOf(answer)
}
