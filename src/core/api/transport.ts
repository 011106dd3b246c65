import { toast } from '../../platform/dialogs'
import { timeoutSignal } from '../../platform/network'
import { isAccepted, isRow, rowOf, rowsOf, type Answer } from './answers'
import { errorReporter } from './networkErrors'

export interface ServerRequest {
  url: string
  method?: 'GET' | 'POST'
  /** A value to send as JSON; forms and strings are sent as they are. */
  body?: unknown
  /** The Authorization header. */
  authorization?: string
  timeout?: number
  /** Whether `{}` or `null` is a valid response to this request. */
  allowsBlank?: boolean
}

/** How a request ended. "Lost" means that no usable response arrived; the status is 0 if none arrived at all. */
export type Outcome<A = Answer> =
  { is: 'accepted'; answer: A } | { is: 'refused'; answer: A } | { is: 'lost'; status: number }

export type Lost = Extract<Outcome, { is: 'lost' }>

/**
 * Whether the server may have acted without confirming it: the response was lost, or is a refusal without a
 * message.
 */
export const isUnconfirmed = (outcome: Outcome) =>
  outcome.is === 'lost' ||
  (outcome.is === 'refused' &&
    !['errorMsg', 'errorMsgTxt', 'mes'].some((name) => Reflect.get(outcome.answer, name)))

/** The rows of an accepted request; empty if it was refused or lost. */
export const acceptedRows = (outcome: Outcome) => (outcome.is === 'accepted' ? rowsOf(outcome.answer) : [])

/** The row of an accepted request; undefined if there is none, or if it was refused or lost. */
export const acceptedRow = (outcome: Outcome) =>
  outcome.is === 'accepted' ? rowOf(outcome.answer) : undefined

/** Shows a network error if the request was lost. */
export function reportLost(outcome: Outcome, report = errorReporter()): Outcome {
  if (outcome.is === 'lost') report(() => toast('网络不给力，请稍后重试'))
  return outcome
}

const isForm = (body: unknown): body is FormData | URLSearchParams =>
  body instanceof FormData || body instanceof URLSearchParams

/** Uploads get longer, since photos are slow on a weak network. */
const defaultTimeout = (body: unknown) => (body instanceof FormData ? 180_000 : 60_000)

/** Services normally never respond with `{}` or `null`, so these are taken to come from a proxy. */
const isBlank = (answer: unknown) => answer === null || (isRow(answer) && !Object.keys(answer).length)

let epoch = 0

/** Makes all pending requests end as lost, so that the code awaiting them stops. */
export const abandonRequests = () => void epoch++

/** Sends a request and always settles; it never rejects. */
export async function send(
  {
    url,
    method = 'POST',
    body = null,
    authorization,
    timeout = defaultTimeout(body),
    allowsBlank,
  }: ServerRequest,
  accepts: (answer: Answer) => boolean = isAccepted,
): Promise<Outcome> {
  const headers = new Headers()
  if (authorization) headers.set('Authorization', authorization)
  if (method === 'POST' && !isForm(body)) headers.set('Content-Type', 'application/json')
  const startEpoch = epoch
  let status = 0
  try {
    const response = await fetch(url, {
      method,
      headers,
      signal: timeoutSignal(timeout),
      ...(method === 'POST' && {
        body: isForm(body) || typeof body === 'string' ? body : JSON.stringify(body),
      }),
    })
    status = response.status
    const answer = response.ok ? ((await response.json()) as Answer) : undefined
    if (epoch !== startEpoch) return { is: 'lost', status: 0 }
    if (answer === undefined || (isBlank(answer) && !allowsBlank)) return { is: 'lost', status }
    return { is: accepts(answer) ? 'accepted' : 'refused', answer }
  } catch {
    return { is: 'lost', status }
  }
}
