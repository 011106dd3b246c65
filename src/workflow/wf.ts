import { rowOf, rowsOf, type Row } from '../core/api/answers'
import type { ApiClient } from '../core/api/apiClient'
import { acceptedRow, type Outcome } from '../core/api/transport'
import { isSameValue } from '../core/utils/values'
import { buttonFlags, type FlowIdea, type FlowModel } from './model'
import { noCriteria } from './processCriteria'
import { processesOf } from './processes'

/** What a start saves: the record, or the parameters of the flow's stored save function. */
export type StartContents = { record: Row } | { fucParms: readonly Row[] }

const fieldsOf = (contents: StartContents) => {
  if ('fucParms' in contents)
    return { FuncExecData: [{ ClientKeyName: 'newadd', fucParms: contents.fucParms }] }
  const json = JSON.stringify(contents.record)
  return {
    buzjsonstring: json,
    BuzTableDMLData: [{ ClientKeyName: 'newadd', BuzData: { BuzJSON: json } }],
  }
}

/** Creates the business record and its flow in one request, and stores their keys in the page model. */
export async function startFlow(
  api: ApiClient,
  model: FlowModel,
  contents: StartContents,
  extraFields: Row = {},
): Promise<Outcome> {
  const { dataModel, wfmodel } = model
  const outcome = await api.newauth('wf_flowstart_url', {
    flow_versionid: wfmodel.flow_versionid,
    flow_title: dataModel.flow_title,
    flow_fileno: dataModel.flow_fileno,
    flow_archno: dataModel.flow_archno,
    flow_archname: dataModel.flow_archname,
    flow_spman: dataModel.flow_spman,
    UseOAuthAsUserInfo: true,
    ...extraFields,
    ...fieldsOf(contents),
  })
  const started = acceptedRow(outcome)
  if (started) applyStart(model, started)
  return outcome
}

function applyStart({ dataModel, wfmodel }: FlowModel, started: Row) {
  if (!started.instanceid || !started.buzpkid) return
  dataModel.buzPKID = started.buzpkid as number
  Object.assign(wfmodel, {
    flow_instanceid: started.instanceid,
    flow_bookmark: started.clearbookmark ?? '',
    flow_status_name: started.flow_status_name ?? '',
    attach_form_type: started.attach_form_type ?? '',
  })
}

/** The user's own requests with this number; undefined if they could not be loaded. */
export const ownRequests = (api: ApiClient, flow_fileno: string) =>
  processesOf(api).read({ ...noCriteria(), flow_fileno }, 0)

/**
 * Looks in the user's list for a request whose start got no response, and stores its keys in the page model. Returns
 * undefined if the list could not be loaded.
 */
export async function findStarted(api: ApiClient, model: FlowModel): Promise<boolean | undefined> {
  const { dataModel, wfmodel } = model
  const { flow_fileno } = dataModel
  if (!flow_fileno) return false
  const rows = await ownRequests(api, flow_fileno)
  const found = rows?.find(
    (row) =>
      row.flow_fileno === flow_fileno &&
      isSameValue(row.flow_versionid ?? wfmodel.flow_versionid, wfmodel.flow_versionid),
  )
  if (found) applyStart(model, found)
  return rows && !!wfmodel.flow_instanceid
}

/** Maps page model fields to the server's header fields. */
const headerFields = {
  employeeDeptID: 'creator_dept_id',
  employeeDeptName: 'creator_dept_name',
  employeeName: 'creator_employee_name',
  employeeID: 'creator_employee_id',
  employeeNO: 'creator_employee_no',
  employeeStationID: 'creator_station_id',
  employeeStationName: 'creator_station_name',
  applyTime: 'creationtime',
  flow_title: 'flow_title',
  flow_fileno: 'flow_fileno',
  flow_archname: 'flow_archname',
  flow_archno: 'flow_archno',
  flow_spman: 'flow_spman',
  flow_attach_savetype: 'flow_attach_savetype',
}

/** Reads how far a request has come into the page model: its status, its step and its history. */
export async function readStatus(api: ApiClient, model: FlowModel): Promise<Outcome> {
  const { dataModel, wfmodel } = model
  const outcome = await api.newauth('flowinfo_url', { instanceid: wfmodel.flow_instanceid })
  const header = acceptedRow(outcome)
  if (!header) return outcome
  wfmodel.flow_status_name = String(header.flow_status_name ?? '')
  dataModel.current_actname = String(header.current_actname ?? '')
  model.wfdeallist = rowsOf<FlowIdea>(header.flowIdeas)
  return outcome
}

/** Reads the whole header of a request, too. */
export async function GetWFDetail(api: ApiClient, model: FlowModel): Promise<Outcome> {
  const { dataModel, wfmodel } = model
  const outcome = await readStatus(api, model)
  const header = acceptedRow(outcome)
  if (!header) return outcome
  for (const [field, source] of Object.entries(headerFields)) {
    Object.assign(dataModel, { [field]: header[source] ?? '' })
  }
  // Some lists open a request without the key of its record.
  dataModel.buzPKID ||= (header.buzpkid as number | undefined) ?? 0
  // A request that is opened without a to-do item needs it to be withdrawn.
  wfmodel.flow_bookmark ||= String(header.clearbookmark ?? '')
  wfmodel.attach_form_type = String(header.attach_form_type ?? '')
  return outcome
}

/** Fetches the workflow buttons that the user may use and returns their codes; undefined on failure. */
export async function getflowbtns(
  api: ApiClient,
  model: FlowModel,
  isFree = false,
): Promise<unknown[] | undefined> {
  const { flow_instanceid: instanceid, flow_todolistid: todolistid } = model.wfmodel
  const outcome = await (isFree
    ? api.newauth('wf_getflowbnts_free_url', { instanceid })
    : api.newauth('wf_getflowbnts_url', { instanceid, todolistid }))
  if (outcome.is !== 'accepted') return
  const flowBtn = rowOf(outcome.answer)?.flowBtn
  const codes = Array.isArray(flowBtn) ? flowBtn : []
  Object.assign(model, buttonFlags(codes, api.settings))
  return codes
}

/** Fetches the flow chart as a data URL. */
export async function GetFlowSvg(api: ApiClient, model: FlowModel) {
  const { flow_todolistid: todolistid, flow_instanceid: instanceid, flow_versionid } = model.wfmodel
  const outcome = await api.newauth('wf_flowchart_url', { todolistid, instanceid, flow_versionid })
  if (outcome.is === 'accepted') return `data:image/png;base64,${String(outcome.answer.executedModel)}`
}
