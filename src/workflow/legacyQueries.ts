import { isTrue, type Answer, type Row } from '../core/api/answers'
import { anyAnswer, auth } from '../core/legacy/server'
import type { Outcome } from '../core/api/transport'
import type { Extras } from '../pages/pages'

/** Queries to the legacy workflow engine: steps, approvers and the user's lists. */

type LegacyAnswer = Answer & { mes?: unknown; msg?: unknown; status?: unknown }

/** Sends a query and converts the response to the usual envelope; `list` is the field that holds its rows. */
export async function fetchList(
  path: string,
  request: Row,
  list: string,
  accepts: (answer: LegacyAnswer) => boolean,
): Promise<Outcome> {
  const outcome = await auth(path, request, { accepts })
  if (outcome.is === 'lost') return outcome
  const { [list]: executedModel, mes, msg } = outcome.answer as Row
  return { ...outcome, answer: { executedModel, errorMsg: String(mes || msg || '') } }
}

const succeeded = ({ success }: LegacyAnswer) => isTrue(success)
const hasNoError = ({ mes }: LegacyAnswer) => !mes

/** The engine's button code for each step kind. */
export const buttonCodes = { next: 6, back: 5, over: 9 }
export type LegacyStepKind = keyof typeof buttonCodes

/** The request's position in its flow, from the extras that the form passes to a step page. */
const flowPosition = (
  kind: LegacyStepKind,
  { appID, appTID, appVersion, condition, isNewFlag }: Extras,
): Row => ({ ButtonType: buttonCodes[kind], appID, appTID, appVersion, businessId: '', condition, isNewFlag })

/** The steps of one kind, each with the people who may handle it. */
export const GetWFStepInfo = (kind: LegacyStepKind, request: Extras) =>
  fetchList('WorkFlow/GetWFStepInfo', flowPosition(kind, request), 'wfNextStepList', succeeded)

/** The next steps, without their approvers. */
export const GetWorkflowNextSteps = (request: Extras) =>
  fetchList('Workflow/GetWorkflowNextSteps', flowPosition('next', request), 'wfNextStepList', hasNoError)

/** The people who may handle a next step, optionally filtered by name. */
export const GetWorkflowNextApprovers = (request: Extras, nextStepID: unknown, name: string) =>
  fetchList(
    'Workflow/GetWorkflowNextApprovers',
    { ...flowPosition('next', request), nextStepID, ...(name && { approverUserRealName: name }) },
    'approvers',
    anyAnswer,
  )

/** 0 loads a list from its start, 1 loads more. */
export type LoadFlag = 0 | 1

const wfList = (member: string) => (lastTime: string, count: number, setload: LoadFlag) =>
  fetchList(`WorkFlow/${member}`, { count, flag: 1, key: '', lastTime, setload }, 'wfList', hasNoError)

/** The user's to-do items, newest first. `lastTime` is the paging cursor: the time of the oldest item shown. */
export const GetMyWFList = wfList('getMyWFList')

const readList = (member: string) => (PageSize: number, setload: LoadFlag) =>
  fetchList(
    `WorkFlow/${member}`,
    { CurrentPage: 1, Obj_Title: '', PageSize, lastTime: '', setload },
    'waitList',
    ({ status }) => isTrue(status),
  )

/** The requests that were sent to the user for reading. */
export const GetWaitReadInfos = readList('GetWaitReadInfos')

/** What the user has handled, newest first. */
export const GetMyWFListYb = wfList('getMyWFListYb')

/** What the user has read. No page lists it at present. */
export const GetDoneReadInfo = readList('GetDoneReadInfo')
