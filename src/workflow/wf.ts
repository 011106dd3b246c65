import { choose } from '../platform/dialogs'
import { rowOf, rowsOf, type Row } from '../core/answers'
import type { Office } from '../core/office'
import type { Outcome } from '../core/transport'
import { buttonFlags, type FlowIdea, type FlowModel, type WfModel } from './model'

/** What a start saves: the record, or the parameters of the flow's stored save function. */
export type Saved = { record: Row } | { fucParms: readonly Row[] }

const savedFields = (saved: Saved) => {
  if ('fucParms' in saved) return { FuncExecData: [{ ClientKeyName: 'newadd', fucParms: saved.fucParms }] }
  const json = JSON.stringify(saved.record)
  return {
    buzjsonstring: json,
    BuzTableDMLData: [{ ClientKeyName: 'newadd', BuzData: { BuzJSON: json } }],
  }
}

/** Creates the business record and its flow in one request, and takes both into the page model. */
export async function startFlow(office: Office, model: FlowModel, saved: Saved): Promise<Outcome> {
  const { dataModel, wfmodel } = model
  const outcome = await office.newauth('wf_flowstart_url', {
    flow_versionid: wfmodel.flow_versionid,
    flow_title: dataModel.flow_title,
    flow_fileno: dataModel.flow_fileno,
    flow_archno: dataModel.flow_archno,
    flow_archname: dataModel.flow_archname,
    flow_spman: dataModel.flow_spman,
    UseOAuthAsUserInfo: true,
    ...savedFields(saved),
  })
  const started = outcome.is === 'accepted' && rowOf(outcome.answer)
  if (!started) return outcome
  dataModel.buzPKID = started.buzpkid as number
  Object.assign(wfmodel, {
    flow_instanceid: started.instanceid,
    flow_bookmark: started.clearbookmark ?? '',
    flow_status_name: started.flow_status_name ?? '',
    attach_form_type: started.attach_form_type ?? '',
  })
  await getflowbtns(office, model)
  return outcome
}

/** The header's fields, by the fields of the page model that take them. */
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

/** Reads the header and the opinions of a request into the page model. */
export async function GetWFDetail(office: Office, model: FlowModel): Promise<Outcome> {
  const { dataModel, wfmodel } = model
  const outcome = await office.newauth('flowinfo_url', { instanceid: wfmodel.flow_instanceid })
  const header = outcome.is === 'accepted' && rowOf(outcome.answer)
  if (!header) return outcome
  for (const [field, source] of Object.entries(headerFields)) {
    Object.assign(dataModel, { [field]: header[source] ?? '' })
  }
  // Some lists open a request without the key of its record.
  dataModel.buzPKID ||= (header.buzpkid as number | undefined) ?? 0
  wfmodel.attach_form_type = String(header.attach_form_type ?? '')
  wfmodel.flow_status_name = String(header.flow_status_name ?? '')
  model.wfdeallist = rowsOf<FlowIdea>(header.flowIdeas)
  return outcome
}

/** Asks which workflow buttons the user may use. A new request has none. */
export async function getflowbtns(office: Office, model: FlowModel) {
  const { flow_instanceid: instanceid, flow_todolistid: todolistid } = model.wfmodel
  if (!instanceid) return
  const outcome = await office.newauth('wf_getflowbnts_url', { instanceid, todolistid })
  if (outcome.is !== 'accepted') return
  const codes = rowOf(outcome.answer)?.flowBtn
  Object.assign(model, buttonFlags(Array.isArray(codes) ? codes : [], office.settings))
}

/** Loads the flow chart, as the address of an image. */
export async function GetFlowSvg(office: Office, model: FlowModel) {
  const { flow_todolistid: todolistid, flow_instanceid: instanceid, flow_versionid } = model.wfmodel
  const outcome = await office.newauth('wf_flowchart_url', { todolistid, instanceid, flow_versionid })
  if (outcome.is === 'accepted') return `data:image/png;base64,${String(outcome.answer.executedModel)}`
}

const agreements = [
  { text: '同意', value: 'true' },
  { text: '不同意', value: 'false' },
] as const

type Agreement = Pick<WfModel, 'oaSPYJValue' | 'oaSPYJValueName' | 'appIdea'>

/** Takes a decision that was made with a button. What the user wrote stays; a mere word follows the decision. */
export function decide(wfmodel: Agreement, agrees: boolean) {
  const { text, value } = agreements[agrees ? 0 : 1]
  const isWord = agreements.some((agreement) => agreement.text === wfmodel.appIdea)
  Object.assign(wfmodel, { oaSPYJValueName: text, oaSPYJValue: value }, isWord && { appIdea: text })
}

/** Lets the user agree or disagree. The word becomes the opinion, from the opening of the list on. */
export async function SPYJPickerShow(wfmodel: Agreement) {
  const take = ({ text, value }: (typeof agreements)[number]) =>
    Object.assign(wfmodel, { oaSPYJValueName: text, oaSPYJValue: value, appIdea: text })
  const current = wfmodel.oaSPYJValue === 'false' ? 1 : 0
  take(agreements[current])
  const chosen = await choose(agreements, { title: '审批意见', current })
  if (chosen) take(chosen)
}
