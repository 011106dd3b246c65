import { day } from '../core/utils/dates'

/** The workflow part of a form's page model. */
const newWfmodel = () => ({
  flow_versionid: '' as string | number,
  flow_instanceid: '' as string | number,
  /** The current handler's position in the flow. */
  flow_bookmark: '',
  flow_todolistid: '' as string | number,
  flow_id: '' as string | number,
  /** The kind under which the request's attachments are filed. */
  attach_form_type: '',
  flow_status_name: '',
  /** Whether the approver agrees, and the label for it (`SPYJ`, 审批意见: approval opinion). */
  oaSPYJValue: 'true' as 'true' | 'false',
  oaSPYJValueName: '同意',
  /** The approver's comment. */
  appIdea: '',
})
export type WfModel = ReturnType<typeof newWfmodel>

export const hasEnded = (status: unknown) => status === '结束' || status === '强制结束'

/** The status of a request whose page is still open after its deletion. */
export const deleted = '已删除'

/** The header of a request: its applicant and how it is filed. */
export const newHeader = () => ({
  employeeID: 0,
  employeeNO: '',
  employeeName: '',
  employeeDeptID: 0,
  employeeDeptName: '',
  employeeStationID: 0,
  employeeStationName: '',
  applyTime: '',
  flow_title: '',
  flow_fileno: '',
  /** The archive room in which the request is filed. */
  flow_archno: '',
  flow_archname: '',
  /** The addressee. */
  flow_spman: '',
  flow_attach_savetype: 0 as string | number,
  /** The request's current step. */
  current_actname: '',
  /** The key of the business record. */
  buzPKID: 0 as string | number,
})
export type Header = ReturnType<typeof newHeader>

export const applicantOf = (header: Header) => ({
  name: header.employeeName,
  place: `${header.employeeDeptName} ${header.employeeStationName}`,
  date: day(header.applyTime),
})

/** One entry in a flow's approval history. */
export interface FlowIdea {
  isprocesstxt: string
  /** 0 when the request was sent forward. */
  isrollback: number
  approver_employee_name: string
  actname: string
  isagreetxt: string
  flow_commit: string
  finishedtime: string
}

/** Which workflow buttons the engine allows, by the setting that holds each button's code. */
const buttons = {
  btn_showNext: 'flowbtn_gonext',
  btn_showBack: 'flowbtn_rollback',
  btn_showAbort: 'flowbtn_abort',
  btn_showTem: 'flowbtn_tem',
  btn_showHqYes: 'flowbtn_hqyes',
  btn_showHqNo: 'flowbtn_hqno',
  btn_showDel: 'flowbtn_del',
  btn_showDis: 'flowbtn_dis',
  btn_showOver: 'flowbtn_over',
  btn_showthis: 'flowbtn_this',
} as const
export type ButtonFlag = keyof typeof buttons
export type ButtonFlags = Record<ButtonFlag, boolean>

/** The button flags for the codes that the engine allows. */
export function buttonFlags(codes: readonly unknown[], settings: Record<string, unknown>): ButtonFlags {
  const allowed = new Set(codes.map(String))
  return Object.fromEntries(
    Object.entries(buttons).map(([flag, setting]) => [flag, allowed.has(String(settings[setting]))]),
  ) as ButtonFlags
}

/** What the workflow reads and writes of a form's page model. */
export interface FlowModel extends ButtonFlags {
  dataModel: Header
  wfmodel: WfModel
  wfdeallist: FlowIdea[]
}

export const newFlowModel = (): FlowModel => ({
  ...buttonFlags([], {}),
  dataModel: newHeader(),
  wfmodel: newWfmodel(),
  wfdeallist: [],
})
