import { reactive } from 'vue'
import { callProcedure } from '../../core/api/queries'
import { serviceFiles } from '../../attachments/stores'
import { rowOf, type Row } from '../../core/api/answers'
import { GetFlowFileNo, InitBaseInfo } from '../../core/api/baseInfo'
import { FlowActions } from '../../core/async/flowActions'
import { acceptedOrAlert, answerOrAlert } from '../../core/api/apiClient'
import { singleFlight } from '../../core/async/concurrency'
import { ofColumns, typed, type TypeName } from '../../core/api/procedures'
import { acceptedRow } from '../../core/api/transport'
import { assertComplete, assertSaved } from '../../fields/assertions'
import { alert, during, toast } from '../../platform/dialogs'
import { newFlowModel, newHeader, type Header } from '../../workflow/model'
import { startsOnce } from '../../workflow/start'
import { GetWFDetail, startFlow } from '../../workflow/wf'
import { createFormFactory } from './definition'
import { useFlow, type FlowOptions } from './flow'
import type { FormContext, FormAdapter } from './adapter'

interface Procedure {
  name: string
  /**
   * The columns passed to it and their types, in parameter order: the key, fields, `extraColumns`, and columns of the
   * applicant that are no fields, such as `dep_id`.
   */
  columns: Readonly<Record<string, TypeName>>
}

/** The options of `requestForm`: a row of a server table with a second-generation workflow. */
interface RequestOptions extends FlowOptions {
  /** The server table that holds the record. */
  table: string
  /** The primary key column. Defaults to `<table>_id`. */
  key?: string
  /** Save through this stored procedure instead of the generic record service. */
  procedure?: Procedure
  /** How the result of an update is reported. The first save is not affected. */
  messages?: {
    /** Report success with an alert instead of a toast. */
    saved?: 'alert'
    /** The field of a refusal to show verbatim. By default `errorMsg` is shown after a prefix. */
    refused?: 'errorMsg' | 'errorMsgTxt'
  }
  photos?: {
    /** Whether photos may be chosen from the gallery. Defaults to true. */
    gallery?: boolean | ((record: Row) => boolean)
    /** The field with the address that the server stamps onto each photo. */
    stamp?: string
    /** The file service's `save_type`. Defaults to the flow's setting. */
    saveType?: number
  }
}

/** The applicant under the column names that procedures use. The department code is never available. */
const applicantColumns = (header: Header) => ({
  dep_id: header.employeeDeptID,
  dep_name: header.employeeDeptName,
  dep_code: '',
  dep_station_id: header.employeeStationID,
  dep_station_name: header.employeeStationName,
  dep_station_memo: header.employeeStationName,
  employee_id: header.employeeID,
  employee_no: header.employeeNO,
  employee_name: header.employeeName,
})

function createAdapter(
  options: RequestOptions & { title: string },
  context: FormContext<Header>,
): FormAdapter {
  const {
    title,
    table,
    key = `${table}_id`,
    procedure,
    messages: { saved, refused } = {},
    photos: { gallery, stamp, saveType } = {},
  } = options
  const { page, api, record } = context
  const model = reactive({ ...newFlowModel(), dataModel: record })
  const { wfmodel } = model
  const flow = useFlow(options, { api, page, model, flowActions: new FlowActions() }, context)
  const locator = () => ({ TableName: table, PKFieldName: key, BuzPKID: record.buzPKID })
  const isNew = () => !wfmodel.flow_instanceid
  if (procedure) assertSaved(context.fields, Object.keys(procedure.columns))
  function parameters({ columns }: Procedure) {
    const values = { ...applicantColumns(record), ...context.values(), [key]: record.buzPKID }
    assertComplete(values, Object.keys(columns))
    return ofColumns(columns, values)
  }

  const { buzPKID = 0, flow_attach_savetype = 0, ...ids } = page.extras
  Object.assign(record, { buzPKID, flow_attach_savetype })
  for (const name of ['flow_versionid', 'flow_instanceid', 'flow_bookmark', 'flow_todolistid', 'flow_id']) {
    Object.assign(wfmodel, { [name]: ids[name] ?? '' })
  }

  const fetchRecord = () => api.newauth('singlequery_url', locator())

  async function readRecord(): Promise<boolean> {
    const answer = await answerOrAlert(await fetchRecord(), { prefer: 'errorMsgTxt' })
    const row = answer && rowOf(answer)
    if (row) context.assign(row)
    return row !== undefined
  }

  /** Loads header and record in parallel, unless the record's key has to come from the header. */
  async function readRequest(): Promise<boolean> {
    void flow.buttons?.load()
    const reading = record.buzPKID ? readRecord() : undefined
    const outcome = await GetWFDetail(api, model)
    const hasHeader = (await acceptedOrAlert(outcome)) && !!acceptedRow(outcome)
    return (await (reading ?? (hasHeader && readRecord()))) && hasHeader
  }

  async function update(quiet: boolean): Promise<boolean> {
    const outcome = await (procedure
      ? callProcedure(api, procedure.name, parameters(procedure))
      : api.newauth('buzupdate_url', { ...locator(), BuzJSON: JSON.stringify(context.columns()) }))
    // A response may carry the success flag in two spellings, which can disagree.
    if (outcome.is === 'accepted' && outcome.answer.isSucceed === false)
      return acceptedOrAlert({ ...outcome, is: 'refused' }, { prefer: 'errorMsgTxt' })
    const isSaved = await acceptedOrAlert(
      outcome,
      refused ? { prefer: refused } : { before: '保存主单数据失败,' },
    )
    if (isSaved && !quiet) void (saved === 'alert' ? alert : toast)('保存成功')
    return isSaved
  }

  const contents = () =>
    procedure ? { fucParms: typed(parameters(procedure)) } : { record: context.columns() }
  const fetchNumber = singleFlight(() => GetFlowFileNo(api, record, title))
  const start = startsOnce(api, model, {
    fetchNumber,
    take: context.assign,
    create: () => startFlow(api, model, contents()),
    update: () => update(true),
    onRefused: acceptedOrAlert,
  })

  /** What attachments are filed under. The form type comes with the flow's start, or else with the header. */
  async function owner() {
    if (!wfmodel.attach_form_type && (await GetWFDetail(api, model)).is !== 'accepted') return
    return {
      form_id: record.buzPKID,
      form_type: wfmodel.attach_form_type,
      save_type: saveType ?? record.flow_attach_savetype,
    }
  }

  return {
    flow,
    files: serviceFiles(api, owner, {
      gallery: typeof gallery === 'function' ? () => gallery(record) : gallery,
      stamp: stamp ? () => record[stamp] : undefined,
    }),
    lock: { rows: 'cameBack' },
    record: {
      key: () => record.buzPKID,
      isNew,
      fetchRecord,
      formType: async () => (await owner())?.form_type,
      async read() {
        if (!isNew()) return readRequest()
        if (wfmodel.flow_versionid) return InitBaseInfo(api, record, title, fetchNumber)
        await alert('缺少流程启动的必要信息，无法继续操作，请联系系统管理员')
        return false
      },
      async save({ quiet }) {
        if (!isNew()) return during('保存中...', () => update(quiet))
        const isSaved = await during('保存中...', start)
        if (!isNew()) void flow.buttons?.load()
        if (isSaved && !quiet) void alert('保存数据成功')
        return isSaved
      },
    },
  }
}

/** Defines a request form with a second-generation workflow. */
export const requestForm = createFormFactory({ blank: newHeader, createAdapter })
