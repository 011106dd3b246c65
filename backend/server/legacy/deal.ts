/*
 * Handles the button a user presses on a request: send on, send back or end. The body is checked
 * against the flow's state and the saved record first, and the destination is worked out before a
 * flow is started or moved. A request without an `appID` has its flow started here and then takes
 * the same path as a running one: process the step, inform the readers, write the log.
 */
import { employeeOf } from '../people'
import { refuse } from '../responses'
import { flag, id, list, nothing, object, optional, text } from '../schema'
import { service } from '../service'
import type { Row } from '../tables'
import { nextSteps, pendingTaskOf, type Instance } from '../workflow/instance'
import type { StepRequest } from '../workflow/requests'
import type { FlowVersion } from '../workflow/versions'
import { writeLog } from './auditLog'
import type { LegacyCall } from './call'
import { buttonCodes, routes, flowStateOf, type FlowState } from './steps'

const people = list(object({ appFieldType: optional(text), appFieldName: id, appFieldValue: text }))

const chosenStep = object({
  acceptUserInfo: optional(people),
  callFlag: id,
  isMulti: nothing,
  nextStepID: id,
  nextStepName: optional(text),
  smsFlag: id,
  transactMode: id,
  mes: nothing,
  success: id,
})

const button = object({
  appFlag: text,
  appID: id,
  appIdea: text,
  appTID: text,
  appTitle: text,
  businessData: nothing,
  buttonId: id,
  buttonValue: text,
  callCheckFlag: id,
  callUsers: object({
    stepUser: list(object({ acceptUserInfo: people, nextStepID: text, nextStepName: nothing })),
    mes: nothing,
    success: id,
  }),
  copyFlag: id,
  distributeUsers: people,
  isJump: text,
  isNewFlag: id,
  isOrder: text,
  maxCount: text,
  mes: nothing,
  nextStepList: object({ mes: nothing, success: id, wfNextStepList: list(chosenStep) }),
  promptContent: text,
  smsTransactFlag: id,
  success: id,
  version: text,
})

type Button = ReturnType<typeof button>

/**
 * These words go into the log entry, followed by the name of the step the request has reached.
 */
const buttonLabels: Record<number, string> = {
  [buttonCodes.gonext]: '转下一步',
  [buttonCodes.rollback]: '退回',
  [buttonCodes.over]: '结束',
}

/** The part of a step that says where the request goes. */
function direction(
  { buttonId, nextStepList }: Button,
  state: FlowState,
  { flows }: LegacyCall,
): Partial<StepRequest> {
  // Ending is accepted when no step follows; it names no destination, so the empty object adds
  // nothing to the step request.
  if (buttonId === buttonCodes.over) {
    return nextSteps(state).length ? refuse('流程还没有到最后一步，请转下一步') : {}
  }
  const [choice, ...others] = nextStepList.wfNextStepList
  // The sent step counts only if it is among the routes that this button offers in the current
  // state. A missing choice, an unknown step and more than one choice get the same refusal.
  const route = routes(buttonId, state, flows).find(({ step }) => step.act_id === choice?.nextStepID)
  if (!choice || !route || others.length) return refuse('请选择流程步骤！')
  const [chosen, ...rest] = choice.acceptUserInfo ?? []
  if (!chosen || rest.length) return refuse('请选择审批人！')
  // The approver comes from the route's own people, matched by the sent id; the sent name serves
  // just for the message.
  const { employee_id: approver_employee_id } =
    route.people.find(({ employee_id }) => employee_id === chosen.appFieldName) ??
    refuse(`${chosen.appFieldValue}不是“${route.step.actname}”的办理人`)
  // Going back names the earlier step together with its instance, while going on names the step
  // and its one approver.
  return buttonId === buttonCodes.gonext
    ? { JumpStepAct_ID: route.step.act_id, NextApprovers: [{ approver_employee_id }] }
    : { gonext: false, RollbackActID: route.step.act_id, RollbackAct_InstanceID: route.act_instanceid }
}

/** The first step of a saved request starts its flow. */
function start(record: Row, version: FlowVersion, flow_title: string, { flows, user }: LegacyCall): Instance {
  const key = record[version.key]
  // A flow of the same version for the same record means the request was already sent, so pressing
  // the button twice can't start a second one.
  if (flows.instances.some((instance) => instance.version === version && instance.buzpkid === key)) {
    refuse('申请已经送出，请从待办中办理')
  }
  if (record.employee_id !== user.employee_id) refuse('申请只能由申请人送出')
  const { in_file_no, in_arch_code, in_arch_name, in_sp_man } = record
  const header = {
    flow_title,
    flow_fileno: String(in_file_no),
    flow_archno: String(in_arch_code),
    flow_archname: String(in_arch_name),
    flow_spman: String(in_sp_man),
  }
  return flows.startFor(record, version, header, user)
}

/** Sends a request to its next step, back or to its end, as the code of the button says. */
export const deal = service(
  object({ oaSPYJ: flag, oaSPID: id, appOId: id, appOValue: id, button }),
  ({ oaSPYJ, oaSPID, appOId, button }, call: LegacyCall) => {
    const { flows, user } = call
    const { appID, appTitle, promptContent } = button
    // The form sends its version as `version`, but `flowStateOf` takes it as `appVersion`.
    const state = flowStateOf({ ...button, appVersion: button.version }, call)
    const { version } = state
    const record = call.tables.get(version.table, version.key, appOId)
    // The page of a reimbursement doesn't take the id from its first save.
    const isUnknown = !oaSPID && !appID && button.appTID === 'QEL_TESBO_FEE_FYBX'
    if (record.in_sp_id !== oaSPID && !isUnknown) refuse('oaSPID 不是此申请的编号')
    // The destination and the readers are resolved before `start`, because a refusal at this point
    // must not leave behind a new flow that nobody has sent on.
    const where = direction(button, state, call)
    const readers = button.distributeUsers.map(({ appFieldName }) => ({
      approver_employee_id: employeeOf(call.people, appFieldName).employee_id,
    }))

    // An `appID` of 0 marks a request whose flow has yet to start.
    const instance = appID ? flows.find(appID) : start(record, version, appTitle, call)
    const { instanceid, buzpkid } = instance
    // `record` was loaded by `appOId` and the flow by `appID`, two separate values of the body;
    // this makes sure they belong together.
    if (buzpkid !== appOId) refuse('appOId 不是此流程的业务记录')
    // Looked up after `start`, so that a flow begun just now is covered too. It is undefined if
    // the user has no pending task.
    const CurrentToDoListID = pendingTaskOf(instance, user)?.todolistid
    const opinion = { flow_commit: button.appIdea, isagree: oaSPYJ }
    flows.process({ instanceid, CurrentToDoListID, ...opinion, ...where }, user)
    // An empty title keeps the one the flow already has.
    instance.flow_title = appTitle || instance.flow_title
    if (readers.length) {
      flows.distribute(
        { FlowInstanceID: instanceid, NotiContent: promptContent, DisToReadUsers: readers },
        user,
      )
    }
    // Written last, so a refused step leaves no entry, and `instance.current` is already the new
    // step: a request sent back to the applicant is logged with “申请人”.
    writeLog(
      call,
      button.appTID,
      appOId,
      `${buttonLabels[button.buttonId]}（${instance.current.step.actname}）`,
    )
    return { success: true }
  },
)
