import { alert } from '../../platform/dialogs'
import { usePage } from '../../pages/pages'
import { messageOf, type Answer } from './answers'
import { openLogin } from '../auth/entrance'
import { clearToken, getToken } from '../auth/logins'
import { errorReporter } from './networkErrors'
import type { TypeName } from './procedures'
import { getSettings, type PageSetName, type Settings } from '../settings'
import { isUnconfirmed, reportLost, send, type Outcome } from './transport'

export type ApiUrl =
  | Extract<
      keyof Settings['views'],
      `${string}url` | `${string}url2` | `${string}_forudid` | `portal_msg_${string}`
    >
  | 'getsheetranscfg'
  | 'getfilelistmuti'

/** The few differences between the two page sets, which otherwise share all code. */
const profiles = {
  views: {
    typeNames: {} as Record<string, string>,
    fileKeys: ['formId', 'formType'],
    /** Whether an error is shown when the server refuses the list of archive rooms. */
    reportsArchiveErrors: true,
    /** Whether ending a free flow sends `UseOAuthAsUserInfo`, which makes the token's user the actor. */
    freeEndNamesUser: false,
    reportLogin: '/Tesbo/bbapi/b2/Employee/Login',
  },
  views_wf2: {
    typeNames: { integer: 'int', text: 'varchar' } as Record<string, string>,
    fileKeys: ['form_id', 'form_type'],
    reportsArchiveErrors: false,
    freeEndNamesUser: true,
    reportLogin: '/bbapi248/token',
  },
} as const

const isSignedOut = (outcome: Outcome) => outcome.is === 'lost' && outcome.status === 401

/** Sends with the stored bearer token. Opens the login page if the session is missing or has expired. */
export async function sendSigned(
  url: string,
  body: unknown,
  accepts?: (answer: Answer) => boolean,
  method?: 'GET',
) {
  const token = getToken()?.access_token
  const outcome: Outcome = token
    ? await send({ url, method, body, authorization: `Bearer ${token}` }, accepts)
    : { is: 'lost', status: 401 }
  // A late 401 must not end a session that was started since.
  if (isSignedOut(outcome) && getToken()?.access_token === token) {
    if (token) clearToken()
    openLogin()
  }
  return outcome
}

/** The API client for the second-generation pages of one page set. */
export class ApiClient {
  readonly profile
  constructor(
    readonly name: PageSetName,
    private readonly section: PageSetName | 'override' = name,
  ) {
    this.profile = profiles[name]
  }

  get settings() {
    return getSettings()[this.section]
  }

  /** Posts with the bearer token of the stored login. A lost request is reported here. */
  newauth(url: ApiUrl, request: unknown = null): Promise<Outcome> {
    return this.post(this.settings[url], request)
  }

  /** Sends a GET request; any response counts as accepted. */
  newauthget(url: ApiUrl, query: Record<string, string>): Promise<Outcome> {
    return sendSigned(`${this.settings[url]}?${new URLSearchParams(query)}`, null, () => true, 'GET')
  }

  /** Returns the response if the request is accepted; shows the error if it is refused. */
  async answerTo(url: ApiUrl, request: unknown = null): Promise<Answer | undefined> {
    return answerOrAlert(await this.newauth(url, request))
  }

  async post(url: string, request: unknown): Promise<Outcome> {
    const report = errorReporter()
    const outcome = await sendSigned(url, this.serialize(request))
    return isSignedOut(outcome) ? outcome : reportLost(outcome, report)
  }

  /** Serializes a request, translating the type names of `views` into those of this page set's back end. */
  private serialize(request: unknown): string {
    const { typeNames } = this.profile
    const translate = (type: TypeName) =>
      typeof type === 'object' ? type.rawType : (typeNames[type] ?? type)
    return JSON.stringify(request, (key, value: unknown) =>
      key === 'DBType' || key === 'FieldType' ? translate(value as TypeName) : value,
    )
  }

  /** The request body that lists the attachments of one record. */
  filesOf(owner: unknown, kind: string) {
    const [id, type] = this.profile.fileKeys
    return { [id]: owner, [type]: kind }
  }
}

export const apiClients = { views: new ApiClient('views'), views_wf2: new ApiClient('views_wf2') }

/** The API client of the current page's page set. */
export function useApi(): ApiClient {
  const { set, path } = usePage()
  if (path === 'views/Newlogin') return new ApiClient('views', 'override')
  return apiClients[set === 'views_wf2' ? 'views_wf2' : 'views']
}

/** Returns the response of an accepted request; shows the server's message for a refused one. */
export async function answerOrAlert(
  outcome: Outcome,
  { before = '', prefer = 'errorMsg' as 'errorMsg' | 'errorMsgTxt' } = {},
): Promise<Answer | undefined> {
  if (outcome.is !== 'refused') return outcome.is === 'accepted' ? outcome.answer : undefined
  const show = () => alert(before + messageOf(outcome.answer, prefer))
  // A refusal without a message may be a network error, so it can be deferred like one.
  await (isUnconfirmed(outcome) ? errorReporter()(show) : show())
}

/** Like `answerOrAlert`, but only returns whether the request was accepted. */
export const acceptedOrAlert = async (...outcome: Parameters<typeof answerOrAlert>): Promise<boolean> =>
  (await answerOrAlert(...outcome)) !== undefined
