import { isTrue, type Answer, type Row } from '../core/api/answers'
import { anyAnswer, auth } from '../core/legacy/server'
import type { Outcome } from '../core/api/transport'
import type { Extras } from '../pages/pages'

/** What the first generation's engine is asked for: steps, approvers and the user's lists. */

type LegacyAnswer = Answer & { mes?: unknown; msg?: unknown; status?: unknown }

/** Its answers keep their rows and their words under names of their own; here they come where all pages look. */
export async function ask(
  path: string,
  request: Row,
  list: string,
  accepts: (answer: LegacyAnswer) => boolean,
  quiet = false,
): Promise<Outcome> {
  const outcome = await auth(path, request, { accepts, quiet })
  if (outcome.is === 'lost') return outcome
  const { [list]: executedModel, mes, msg } = outcome.answer as Row
  return { ...outcome, answer: { executedModel, errorMsg: String(mes || msg || '') } }
}

const succeeded = ({ success }: LegacyAnswer) => isTrue(success)
const saysNothing = ({ mes }: LegacyAnswer) => !mes

/** The engine's codes of the ways on which a request can go. */
export const ways = { next: 6, back: 5, over: 9 }

/** Where a request stands, as its form says it to the step pages. */
const standing = (
  way: keyof typeof ways,
  { appID, appTID, appVersion, condition, isNewFlag }: Extras,
): Row => ({ ButtonType: ways[way], appID, appTID, appVersion, businessId: '', condition, isNewFlag })

/** The steps on a way, each with the people who may handle it. */
export const GetWFStepInfo = (way: keyof typeof ways, request: Extras) =>
  ask('WorkFlow/GetWFStepInfo', standing(way, request), 'wfNextStepList', succeeded)

/** The next steps alone. */
export const GetWorkflowNextSteps = (request: Extras) =>
  ask('Workflow/GetWorkflowNextSteps', standing('next', request), 'wfNextStepList', saysNothing)

/** The people who may handle a next step, or those of them with a name. */
export const GetWorkflowNextApprovers = (request: Extras, nextStepID: unknown, name: string) =>
  ask(
    'Workflow/GetWorkflowNextApprovers',
    { ...standing('next', request), nextStepID, ...(name && { approverUserRealName: name }) },
    'approvers',
    anyAnswer,
  )

/** Whether a list is read from its start or goes on. */
export type LoadFlag = 0 | 1

/** The user's to-do items, the newest first; a list goes on with those older than the oldest one shown. */
export const GetMyWFList = (lastTime: string, count: number, setload: LoadFlag, quiet = false) =>
  ask('WorkFlow/getMyWFList', { count, flag: 1, key: '', lastTime, setload }, 'wfList', saysNothing, quiet)

/** The requests that were sent to the user for reading. */
export const GetWaitReadInfos = (PageSize: number, setload: LoadFlag) =>
  ask(
    'WorkFlow/GetWaitReadInfos',
    { CurrentPage: 1, Obj_Title: '', PageSize, lastTime: '', setload },
    'waitList',
    ({ status }) => isTrue(status),
  )
