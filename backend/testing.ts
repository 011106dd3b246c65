/*
 * Lets tests call the backend in-process: requests are built as objects and handed straight to the
 * backend's fetch, so the host in their address is never dialled. An employee signs in first, and
 * the token from that answer accompanies every later request. Each answer is an envelope whose
 * success flag decides whether the content is returned or its message thrown.
 */
import { password } from './accounts'
import type { Backend } from './index'
import type { SetName } from './server/pageSets'

interface Answer {
  isSucceed: boolean
  errorMsg: string
  executedModel: unknown
}

export function post(path: string, body: unknown, token = ''): Request {
  const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }
  return new Request(`http://office/office/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
}

export const sheetLogin = (UserName: string, Password = password) =>
  post('views/login/sheet', {
    UserName,
    Password,
    UUID: '',
    AppVersion: '',
    AppType: 'IOS',
    J: '',
    W: '',
    H: '',
  })

/** An employee at a page set's services. */
export async function employee(backend: Backend, name: string, set: SetName = 'views') {
  const send = async (request: Request) => (await (await backend.fetch(request)).json()) as Answer
  // The login goes through views whichever set the later requests address.
  const { access_token } = (await send(sheetLogin(name))).executedModel as { access_token: string }
  const answer = (service: string, body: unknown) => send(post(`${set}/${service}`, body, access_token))
  return {
    async ask<Result = unknown>(service: string, body: unknown): Promise<Result> {
      // A refusal becomes an exception here, so tests that expect one use refusal instead.
      const { isSucceed, errorMsg, executedModel } = await answer(service, body)
      if (!isSucceed) throw new Error(errorMsg)
      return executedModel as Result
    },
    /** Why the service refuses the request; an empty text when it accepts it. */
    refusal: async (service: string, body: unknown) => (await answer(service, body)).errorMsg,
  }
}
