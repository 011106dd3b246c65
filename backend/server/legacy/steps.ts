/*
 * Works out which steps a button can lead to and who may handle them. A query is first turned into
 * a flow state by flowStateOf, then checked against the condition that the page got earlier, and
 * then routes picks the steps. Both services share this path: one lists the routes with their
 * people, the other searches the people of one chosen route.
 */
import type { Person } from '../people'
import { refuse } from '../responses'
import { id, object, optional, text } from '../schema'
import { service } from '../service'
import type { Flows } from '../workflow/flows'
import { nextSteps, type Instance } from '../workflow/instance'
import type { FlowVersion, Step } from '../workflow/versions'
import type { LegacyCall } from './call'

/** The codes of the pages' buttons, by the engine's names for them. */
export const buttonCodes = { gonext: 6, rollback: 5, over: 9 }

/**
 * The part of an instance that routing needs, so that a request without an instance can be
 * described in the same form.
 */
export type FlowState = Pick<Instance, 'version' | 'passed' | 'current' | 'creator'>

export const flowType = (appTID: string, versions: FlowVersion[]): FlowVersion =>
  versions.find(({ type }) => type === appTID) ?? refuse(`没有流程类型“${appTID}”`)

/** Where a request stands; one that was never sent on stands at its applicant, without an instance. */
export function flowStateOf(
  asked: { appID: number; appTID: string; appVersion: string; isNewFlag: number },
  { flows, versions, user }: LegacyCall,
): FlowState {
  const version = flowType(asked.appTID, versions)
  if (asked.appVersion !== String(version.id)) refuse('流程版本不符，请重新打开')
  // The flag is 1 for a request that has an instance and 0 for one that has none: appID 57 needs
  // 1, appID 0 needs 0.
  if (asked.isNewFlag !== Number(asked.appID !== 0)) refuse('isNewFlag 与 appID 不符')
  if (!asked.appID) {
    // Stands in for an instance's current step, with 0 as its key and no tasks, so that routes can
    // treat a draft like a running request.
    const current = { act_instanceid: 0, step: version.applicantStep, tasks: [] }
    return { version, passed: [], current, creator: user }
  }
  const instance = flows.find(asked.appID)
  // Versions are compared as objects, so an instance counts only if it holds the very entry found
  // in the list.
  return instance.version === version ? instance : refuse(`流程 ${asked.appID} 不是${version.name}`)
}

/** What a page passes back unchanged, so that an outdated one is noticed. */
export const conditionOf = ({ current }: FlowState) => String(current.step.act_id)

/** A step that a button can lead to, and who may handle it. */
interface Route {
  step: Step
  people: Person[]
  /** Set for a step that the request has already passed. */
  act_instanceid?: number
}

export function routes(buttonId: number, state: FlowState, flows: Flows): Route[] {
  if (buttonId === buttonCodes.gonext) {
    const steps = nextSteps(state)
    // Without a next step there is nothing to choose; the request has to be ended with the button
    // over.
    if (!steps.length) refuse('已是最后一步，请结束流程')
    return steps.map((step) => ({ step, people: flows.approvers(state, step) }))
  }
  if (buttonId !== buttonCodes.rollback) refuse(`按钮 ${buttonId} 没有可选的步骤`)
  if (!state.passed.length) refuse('没有可以退回的步骤')
  // Going back offers the people who had tasks in the passed step, whereas going on asks the flows
  // for approvers.
  return state.passed.map(({ step, tasks, act_instanceid }) => ({
    step,
    people: tasks.map(({ person }) => person),
    act_instanceid,
  }))
}

/**
 * The object parser refuses unknown fields and missing ones, so businessId is listed although the
 * routing does not read it.
 */
const stepQuery = {
  ButtonType: id,
  appID: id,
  appTID: text,
  appVersion: text,
  businessId: text,
  condition: text,
  isNewFlag: id,
}

const readQuery = object(stepQuery)

function askedRoutes(asked: ReturnType<typeof readQuery>, call: LegacyCall): Route[] {
  const state = flowStateOf(asked, call)
  // The condition is the key of the current step. If the request has moved from step 3 to step 4
  // since the page was opened, "3" no longer matches.
  if (asked.condition !== conditionOf(state)) refuse('流程已经变化，请重新打开')
  return routes(asked.ButtonType, state, call.flows)
}

const acceptUser = ({ employee_id, employee_name }: Person) => ({
  appFieldType: null,
  appFieldName: String(employee_id),
  appFieldValue: employee_name,
})

export const steps = service(readQuery, (asked, call: LegacyCall) => ({
  success: true,
  wfNextStepList: askedRoutes(asked, call).map(({ step, people }) => ({
    nextStepID: step.act_id,
    nextStepName: step.actname,
    acceptUserInfo: people.map(acceptUser),
  })),
}))

const shortList = 100

export const approvers = service(
  object({ ...stepQuery, nextStepID: id, approverUserRealName: optional(text) }),
  ({ nextStepID, approverUserRealName = '', ...asked }, call: LegacyCall) => {
    // Searching the offered routes keeps the page from naming a step that the button cannot lead
    // to.
    const route = askedRoutes(asked, call).find(({ step }) => step.act_id === nextStepID)
    const { people } = route ?? refuse('所选步骤不是流程的下一步')
    // Without a name the search text is empty, which each name includes, so the whole list is
    // returned.
    const found = people.filter(({ employee_name }) => employee_name.includes(approverUserRealName))
    // The size is taken before the search: 120 people with 3 matches give false and 3 approvers.
    // Exactly 100 people also give false.
    return { smallerThan100: people.length < shortList, approvers: found.map(acceptUser) }
  },
)
