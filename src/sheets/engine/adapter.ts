/*
 * Connects a sheet, a form with a main table row and an approval flow, to the form engine. One
 * reactive model is built around the form's record, and its workflow ids come from the page's
 * extras; without an instance id the sheet counts as new. Reading prepares the header of a new
 * sheet, or else fetches the workflow header and then the table row. Saving starts the flow the
 * first time and updates the row after that. The status and edit right taken from the server's
 * header decide what is locked.
 */
import { reactive } from 'vue'
import { isTrue, messageOf, rowOf, rowsOf, type Row } from '../../core/api/answers'
import { acceptedOrAlert, answerOrAlert } from '../../core/api/apiClient'
import { singleFlight } from '../../core/async/concurrency'
import { getSettings } from '../../core/settings'
import { xPost } from '../../core/sheets/access'
import { acceptedRow, type Outcome } from '../../core/api/transport'
import { textOf } from '../../core/utils/values'
import type { Fields } from '../../fields'
import { showErrors } from '../../fields/checks'
import type { Flow, FormContext, FormAdapter } from '../../forms/engine/adapter'
import { alert, during, toast } from '../../platform/dialogs'
import { hasEnded, newFlowModel, newHeader } from '../../workflow/model'
import { startsOnce } from '../../workflow/start'
import { GetWFDetail, readStatus, startFlow } from '../../workflow/wf'
import { get_mainsheet_value } from './binding'
import { sheetFiles } from './files'
import { useSheetFlow } from './flow'
import { getArchSelect, getFlowNO, headerFields, fillApplicant } from './header'

export interface SheetOptions {
  /** The main table, whose key is its name followed by _id. */
  table: string
  /** The code of the archive room in which a new sheet is filed. */
  archive: number
  /** Whether the header has a field for the addressee. */
  hasAddressee?: boolean
  /** Makes the server forward a new sheet to its next approvers at once. */
  autoToNext?: boolean
  /** Makes the server reject duplicates. */
  duplicateCk?: { SaveDataDuplicateCheck: unknown; ErrorDisplayFieldName: unknown }
  /** Called when a sheet is opened while in approval, after it has ended, or as a draft. */
  onApprove?(header: SheetHeader): void
  onOver?(header: SheetHeader): void
  onTmpSave?(header: SheetHeader): void
}

export const newSheetHeader = () => ({
  ...newHeader(),
  flow_status: '',
  can_edit_sheet: false,
})
export type SheetHeader = ReturnType<typeof newSheetHeader>

/**
 * The record holds the status as text, so the setting is converted before the strict comparison.
 */
export const isTempSaved = ({ flow_status }: SheetHeader) =>
  flow_status === String(getSettings().jqviews.flowstatus_tmpsave)

const currentLoginedUserCanEdit = (record: SheetHeader) => record.can_edit_sheet || isTempSaved(record)

/** Error code of a rejected start whose response lists field errors. */
const fieldErrorsCode = -99

const labels = { main: '基本', addsFile: '上传文件', downloads: '', notYet: '请保存基本信息后再进行操作' }

const rowIn = async (outcome: Outcome) => rowOf((await answerOrAlert(outcome)) ?? {})

/**
 * Only a refusal carries a message to show here; for other failures this stays silent.
 */
function showRefusal(outcome: Outcome) {
  if (outcome.is === 'refused') toast(messageOf(outcome.answer))
}

export function createAdapter(
  options: SheetOptions & { title: string; fields: Fields },
  context: FormContext<SheetHeader>,
): FormAdapter {
  const { title, table, archive, duplicateCk, fields, hasAddressee, autoToNext = false } = options
  const { page, api, record, formState } = context
  // dataModel is the form's own record, not a copy, so the workflow calls see what the user has
  // filled in.
  const model = reactive({ ...newFlowModel(), dataModel: record })
  const { wfmodel } = model
  // The `views_wf2` menu opens a sheet with the extras of a form.
  const { ins, fvi = page.extras.flow_versionid, bk, tid, fid } = page.extras
  const ids = {
    flow_instanceid: ins,
    flow_versionid: fvi,
    flow_bookmark: bk,
    flow_todolistid: tid,
    flow_id: fid,
  }
  // A missing id becomes empty text, which isNew takes as "no instance yet". An id of 0 would be
  // kept, but isNew treats that as new too.
  for (const [name, id] of Object.entries(ids)) Object.assign(wfmodel, { [name]: id ?? '' })

  const flow: Flow = {
    ...useSheetFlow({ api, page, model }, headerFields(hasAddressee)),
    waitsForUser: () => record.can_edit_sheet,
    async readStatus() {
      // This calls the imported readStatus, not the method itself. Rights are refreshed only from
      // an accepted answer, so a failed poll leaves the current ones in place.
      const outcome = await readStatus(api, model)
      const header = acceptedRow(outcome)
      if (header) takeRights(header)
      return outcome
    },
  }
  const isNew = () => !wfmodel.flow_instanceid
  // Built anew for each request, because the record's key may be filled in after the adapter is
  // created.
  const target = () => ({ TableName: table, PKFieldName: `${table}_id`, buzpkid: record.buzPKID })
  const fetchRecord = () => xPost('singlequery_url', target())
  const columns = () => get_mainsheet_value(context.columns(), fields, formState)

  const fetchNumber = singleFlight(() => getFlowNO(record, title))

  async function initialize() {
    // The number is not awaited, so a slow answer doesn't hold up the form. Of the two awaited
    // calls, only the applicant decides the result.
    if (!record.flow_fileno) void fetchNumber()
    const [hasApplicant] = await Promise.all([
      fillApplicant(record, title),
      getArchSelect(record, formState, archive),
    ])
    return hasApplicant
  }

  function takeRights({ flow_status, can_edit_sheet }: Row) {
    record.flow_status = textOf(flow_status)
    record.can_edit_sheet = isTrue(can_edit_sheet)
  }

  // Resolves to false if either the header or the row is missing. Rights must be taken before the
  // callbacks run, as two of the conditions read the record's status. The callbacks run before the
  // table row is fetched and assigned, so they can't rely on its columns.
  async function getSheetInfo() {
    void flow.buttons?.load()
    const header = await rowIn(await GetWFDetail(api, model))
    if (!header) return false
    takeRights(header)
    if (record.flow_status === String(getSettings().jqviews.flowstatus_apprv)) options.onApprove?.(record)
    if (hasEnded(header.flow_status_name)) options.onOver?.(record)
    if (isTempSaved(record)) options.onTmpSave?.(record)
    const row = await rowIn(await fetchRecord())
    if (row) context.assign(row)
    return row !== undefined
  }

  // Shows field errors beside their fields and puts those that match no field in one alert. A
  // refusal with another code, or with an empty list, becomes a toast.
  function onStartRefused(outcome: Outcome) {
    const hasFieldErrors = outcome.is === 'refused' && Number(outcome.answer.errorCode) === fieldErrorsCode
    const errors = hasFieldErrors ? rowsOf<{ name: string; status: string }>(outcome.answer) : []
    if (!errors.length) return showRefusal(outcome)
    // The server may name a choice by its value or by its text. For "dept_mc" this tries dept_mc,
    // dept_mc_mc and dept, and takes the first field that is rendered.
    const found = errors.map(({ name, status }) => ({
      field: [name, `${name}_mc`, name.replace(/_mc$/, '')].find((name) => fields[name]?.render),
      message: status,
    }))
    showErrors(formState, found)
    const general = found.filter(({ field }) => !field).map(({ message }) => message)
    if (general.length) return alert(general.join('\n'))
  }

  async function update() {
    const outcome = await xPost('buzupdate_url', { ...target(), BuzJSON: JSON.stringify(columns()) })
    showRefusal(outcome)
    return outcome.is === 'accepted'
  }

  // Keeps the accepted start response for startflow, which needs its flow_status but gets only the
  // saved flag from start.
  let started: Row | undefined
  const start = startsOnce(api, model, {
    fetchNumber,
    take: context.assign,
    async create() {
      // Without an archive number both archive keys are passed as undefined rather than omitted,
      // and so is flow_spman on a sheet without an addressee.
      const room = record.flow_archno ? {} : { flow_archno: undefined, flow_archname: undefined }
      const flow_spman = hasAddressee ? record.flow_spman : undefined
      const extra = { ...room, flow_spman, AutoToNextApprovers: autoToNext, ...duplicateCk }
      const outcome = await startFlow(api, model, { record: columns() }, extra)
      if (outcome.is === 'accepted') started = rowOf(outcome.answer)
      return outcome
    },
    update,
    onRefused: onStartRefused,
  })

  async function startflow(quiet: boolean) {
    const isSaved = await during('保存中...', start)
    // Asks again after the start: still no instance id means that nothing was created. If there is
    // one, the status and buttons are updated even when isSaved is false. A response without a
    // status counts as a draft.
    if (isNew()) return false
    record.flow_status = textOf(started?.flow_status ?? getSettings().jqviews.flowstatus_tmpsave)
    void flow.buttons?.load()
    if (isSaved && !quiet) toast('暂存成功,请注意点击[转下一步]按钮提交流程', 'long')
    return isSaved
  }

  /** The attachments' form type comes with the start response, or else with the header. */
  async function owner() {
    // The detail request is made only while the form type is unknown. If it isn't accepted, the
    // result is undefined, and sheetFiles then sends nothing.
    if (wfmodel.attach_form_type || (await acceptedOrAlert(await GetWFDetail(api, model))))
      return { form_id: record.buzPKID, form_type: wfmodel.attach_form_type }
  }

  return {
    flow,
    labels,
    files: sheetFiles(owner),
    lock: {
      // A sheet created on this page stays editable until it is handled elsewhere.
      record: ({ status, initialStatus }) =>
        initialStatus === undefined
          ? !!ins && !record.can_edit_sheet
          : status !== initialStatus && !currentLoginedUserCanEdit(record),
      // A new sheet starts without the edit right or a draft status. Its rows open once startflow
      // has stored the draft status.
      rows: () => !currentLoginedUserCanEdit(record),
    },
    record: {
      key: () => record.buzPKID,
      isNew,
      fetchRecord,
      read: () => (isNew() ? initialize() : getSheetInfo()),
      // The choice is made at each save: once the first has given the sheet an instance id, the
      // next one on the same page is an update.
      async save({ quiet }) {
        if (isNew()) return startflow(quiet)
        const isSaved = await during('保存中...', update)
        if (isSaved && !quiet) toast('保存成功')
        return isSaved
      },
    },
  }
}
