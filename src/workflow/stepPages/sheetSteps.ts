import type { Row } from '../../core/api/answers'
import type { SheetUrl } from '../../core/sheets/access'

/** A sheet's position in its flow. */
interface Place {
  instanceid: unknown
  bookmarkname: unknown
  CurrentToDoListID: unknown
}

/** What the user has entered on the step page. */
interface Decision {
  step: Row
  approvers: readonly Row[]
  isagree: boolean
  /** The comment or the reason. */
  flow_commit: string
}

interface SheetStep {
  /** The request that fetches the steps to choose from; a countersign has none. */
  steps?(place: Place): [SheetUrl, Row]
  /** Whether approvers are chosen, or only shown. */
  approvers?: 'next' | 'earlier'
  /** Present if a reason replaces the opinion. `required` is the error message if it must not be empty. */
  reason?: { required?: string }
  /** The decision, if the button implies one. */
  agrees?: boolean
  /** Whether the flow is over afterwards. */
  ends?: boolean
  request(place: Place, decision: Decision): [SheetUrl, Row]
}

const next: SheetStep['steps'] = ({ CurrentToDoListID: FlowToDoListID, instanceid }) => [
  'wf_flownextacts_url',
  { FlowToDoListID, instanceid },
]

const backTo = ({ act_id, act_instanceid }: Row) => ({
  RollbackActID: act_id,
  RollbackAct_InstanceID: act_instanceid,
})

const countersign = (agrees: boolean): SheetStep => ({
  agrees,
  request: ({ bookmarkname, CurrentToDoListID, instanceid }, { flow_commit: hqcommit }) => [
    'wf_flowhqpc2_url',
    { bookmarkname, CurrentToDoListID, hqagree: agrees, hqcommit, instanceid },
  ],
})

const steps = {
  转下一步: {
    steps: next,
    approvers: 'next',
    request: ({ bookmarkname, instanceid, CurrentToDoListID }, { step, approvers, flow_commit, isagree }) => [
      'wf_flowprocess_url',
      {
        JumpStepAct_ID: step.act_id,
        NextApprovers: approvers.map(({ id, text }) => ({
          approver_employee_id: id,
          approver_employee_name: text,
        })),
        bookmarkname,
        flow_commit,
        gonext: true,
        instanceid,
        isagree,
        CurrentToDoListID: CurrentToDoListID || undefined,
      },
    ],
  },
  退回: {
    steps: ({ CurrentToDoListID: FlowToDoListID, instanceid }) => [
      'wf_flowprvacts_url',
      { FlowToDoListID, instanceid },
    ],
    approvers: 'earlier',
    request: ({ CurrentToDoListID, bookmarkname, instanceid }, { step, flow_commit, isagree }) => [
      'wf_flowprocess_url',
      { CurrentToDoListID, ...backTo(step), bookmarkname, flow_commit, gonext: false, instanceid, isagree },
    ],
  },
  撤回: {
    steps: ({ instanceid, bookmarkname: bookmark }) => [
      'wf_flowprvacts_url',
      { instanceid, beenrollback: true, bookmark },
    ],
    reason: { required: '请填写撤回理由' },
    request: ({ instanceid, bookmarkname }, { step, flow_commit: beenrollback_reason }) => [
      'wf_flowprocess_url',
      {
        instanceid,
        gonext: false,
        ...backTo(step),
        beenrollback: true,
        beenrollback_reason,
        bookmarkname,
        UseOAuthAsUserInfo: true,
      },
    ],
  },
  补正: {
    steps: next,
    reason: { required: '请填写补正理由' },
    request: ({ instanceid, CurrentToDoListID }, { flow_commit }) => [
      'flowfix_url',
      { instanceid, flow_commit, CurrentToDoListID },
    ],
  },
  结束: {
    steps: next,
    ends: true,
    request: ({ CurrentToDoListID, instanceid, bookmarkname }, { flow_commit, isagree }) => [
      'wf_flowprocess_url',
      { CurrentToDoListID, instanceid, bookmarkname, flow_commit, isagree, gonext: true },
    ],
  },
  撤销: {
    steps: next,
    reason: { required: '请填写撤销理由' },
    request: ({ instanceid }, { flow_commit }) => ['wf_flowabort_url', { instanceid, flow_commit }],
  },
  强制结束: {
    steps: next,
    reason: {},
    ends: true,
    request: ({ instanceid }, { flow_commit, isagree }) => [
      'wf_flowtem_url',
      { instanceid, flow_commit, isagree },
    ],
  },
  会签同意: countersign(true),
  会签不同意: countersign(false),
} satisfies Record<string, SheetStep>

export type StepName = keyof typeof steps

/** What the step page of the grid sheets does, by the name of the button that has opened it. */
export const sheetSteps: Record<StepName, SheetStep> = steps
