/*
 * Declares the shapes of workflow requests as schemas and derives the types from them, so that the
 * two change together. In a step request just instanceid is required, so the engine has to deal
 * with the absence of the other fields.
 */
import { flag, id, list, object, optional, text } from '../schema'

/**
 * Fixed flows look people up by approver_employee_id, free flows by approver_employee_station_id,
 * so neither is required.
 */
const approver = object({
  approver_employee_id: optional(id),
  approver_employee_name: optional(text),
  approver_employee_station_id: optional(id),
  approver_employee_station_name: optional(text),
})

/** One step of a flow; each kind of step sends some of the fields. */
export const stepRequest = object({
  instanceid: id,
  bookmarkname: optional(text),
  CurrentToDoListID: optional(id),
  gonext: optional(flag),
  NextApprovers: optional(list(approver)),
  JumpStepAct_ID: optional(id),
  flow_commit: optional(text),
  isagree: optional(flag),
  RollbackActID: optional(id),
  RollbackAct_InstanceID: optional(id),
  beenrollback: optional(flag),
  beenrollback_reason: optional(text),
  UseOAuthAsUserInfo: optional(flag),
  hqcommit: optional(text),
  hqagree: optional(flag),
})

export type StepRequest = ReturnType<typeof stepRequest>

export const distribution = object({
  FlowInstanceID: id,
  NotiContent: text,
  DisToReadUsers: list(approver),
})

export type Distribution = ReturnType<typeof distribution>
