/*
 * Connects a form to a request whose record is a table row and whose progress is kept by a flow.
 * The record, the flow's ids, the button flags and the attachments share one reactive model, which
 * the flow functions receive along with the page and the office. Reading fills that model from the
 * page's extras and the server; the first save starts the flow, and later ones update the record.
 * Step buttons open a page for the next move, and its answer returns through a callback that runs
 * the matching flow function.
 */
import { computed, reactive } from 'vue'
import { rowOf, type Row } from '../../core/answers'
import { InitBaseInfo } from '../../core/baseinfo'
import { day } from '../../core/dates'
import { createDownload, NewGetFileInfoList } from '../../core/downloads'
import { lookup } from '../../core/lookups'
import { accepted, answerOf } from '../../core/office'
import { openStep } from '../../core/openers'
import { functionCall, typed, type Parameter } from '../../core/procedures'
import { uploadPhoto } from '../../core/uploads'
import { alert, during, toast } from '../../platform/dialogs'
import { countersign, type Countersign } from '../../workflow/countersign'
import { newFlowModel, newHeader, type ButtonFlag, type Header } from '../../workflow/model'
import {
  FreeGoNext,
  FreeOverStep,
  GoDelete,
  GoTerm,
  NewGoBack,
  NewGoNext,
  NewOverStep,
  type Distribution,
  type StepRequest,
} from '../../workflow/steps'
import { GetFlowSvg, GetWFDetail, getflowbtns, startFlow } from '../../workflow/wf'
import { area, choice, shown, text, type Fields } from './fields'
import { lockOf, type LockRule } from './lock'
import type { Basis, RequestServer, ServerKind } from './server'

export type Button = 'HqYes' | 'HqNo' | 'next' | 'over' | 'back' | 'this' | 'Dis' | 'term' | 'Del'

/** A request of the second generation: a row of a server table that travels with a flow. */
export interface RecordRequest extends Partial<LockRule> {
  /**
   * The record is read from this table even if a procedure saves it.
   */
  table: string
  /** The table's key, where it isn't the table's name followed by _id. */
  key?: string
  /** The stored function that keeps the record, in place of the record service. */
  procedure?: { name: string; parameters(record: Row): readonly Parameter[] }
  /**
   * If omitted, six buttons are on offer; withdrawing isn't among them and has to be listed here.
   */
  buttons?: readonly Button[]
  /** Whether the request can be countersigned, and where it goes when the last signer disagrees. */
  countersign?: Countersign
  /** How the request is deleted; by default after a question. */
  deletes?: typeof GoDelete
  /** Whether a return to an earlier step carries the opinion. */
  returnsOpinion?: boolean
}

const header: Fields = {
  flow_title: area('标题'),
  flow_archname: choice('档案室', {
    control: 'dnpicker',
    rows: (office) => lookup(office, 'GetDN'),
    keepsText: true,
    // The room's number has no field of its own in this header, so it is set along with the
    // choice.
    sets: ({ value }) => ({ flow_archno: value }),
  }),
  flow_spman: text('主送'),
  flow_fileno: shown('编号'),
}

function serve(
  {
    table,
    key = `${table}_id`,
    lock = 'never',
    isflowend = false,
    procedure,
    buttons,
    countersign: way,
    deletes = GoDelete,
    returnsOpinion = true,
  }: RecordRequest,
  { definition, page, office, record, saved }: Basis<Header>,
): RequestServer {
  // The data model is the form's own record and not a copy, so the form and the flow functions see
  // each other's changes.
  const model = reactive({ ...newFlowModel(), dataModel: record })
  // This stays reactive because it is a nested object. Plain members such as filelist have to be
  // read and assigned through the model, or changes would go unnoticed.
  const { wfmodel } = model
  const form = { office, page, model }
  const place = { TableName: table, PKFieldName: key }

  const { buzPKID = 0, flow_attach_savetype = 0, ...ids } = page.extras
  Object.assign(record, { buzPKID, flow_attach_savetype })
  // A missing id becomes an empty string, which isNew takes as a request whose flow hasn't
  // started.
  for (const name of ['flow_versionid', 'flow_instanceid', 'flow_bookmark', 'flow_todolistid', 'flow_id']) {
    Object.assign(wfmodel, { [name]: ids[name] ?? '' })
  }

  async function readRecord(): Promise<boolean> {
    const outcome = await office.newauth('singlequery_url', { ...place, BuzPKID: record.buzPKID })
    const answer = await answerOf(outcome, { first: 'errorMsgTxt' })
    const row = answer && rowOf(answer)
    const fields = { ...definition.fields, ...definition.section?.fields }
    // Here saved is the flag of a field, hiding the function of that name. Fields without the flag
    // keep their value, and a null or missing column falls back to the initial value. Without a
    // row nothing is assigned.
    for (const [name, { saved, initial }] of Object.entries(fields)) {
      if (saved && row) Object.assign(record, { [name]: row[name] ?? initial })
    }
    return row !== undefined
  }

  async function readFiles() {
    const files = await NewGetFileInfoList(office, record.buzPKID, wfmodel.attach_form_type)
    if (files) model.filelist = files
  }

  /** The record waits for the header where only that knows its key. */
  async function readRequest(): Promise<boolean> {
    // With a known key, the record loads in parallel with the header.
    const reading = record.buzPKID ? readRecord() : undefined
    const header = await accepted(await GetWFDetail(office, model))
    // The attachments aren't awaited, so a slow list doesn't hold up the form.
    if (header) void readFiles()
    // Both parts must succeed. If the key is unknown and the header fails, no record is requested;
    // a read already under way is still awaited.
    return (await (reading ?? (header && readRecord()))) && header
  }

  const update = () =>
    procedure
      ? office.newauth('funcnonequery_url', functionCall(procedure.name, procedure.parameters(record)))
      : office.newauth('buzupdate_url', {
          ...place,
          BuzPKID: record.buzPKID,
          BuzJSON: JSON.stringify(saved()),
        })

  // The ids are collected at the moment of a tap, because they may change while the page is open.
  const where = () => {
    const { flow_instanceid, flow_bookmark, flow_todolistid } = wfmodel
    return { flow_instanceid, flow_bookmark, flow_todolistid }
  }
  const whole = () => ({ ...where(), buzPKID: record.buzPKID, flow_versionid: wfmodel.flow_versionid })
  const opinion = () => ({ mcomment: wfmodel.appIdea, magree: wfmodel.oaSPYJValue })

  const goesOn = () => openStep(page, 'opennextstep', { ...whole(), ...opinion() })
  const goesBack = () => openStep(page, 'openbackstep', { ...where(), ...opinion() })
  // Agreeing moves the request on. Disagreeing also moves it on if the way is 'next', and
  // otherwise opens the return page. Nothing happens for a request without countersigning.
  const signs = (agrees: boolean) => () =>
    way && countersign(form, way, agrees, agrees || way === 'next' ? goesOn : goesBack)

  // Each entry holds the step, the button's id and label, the model flag that shows it, and its
  // action. The order here is the order of the buttons.
  const steps: [Button, string, string, ButtonFlag, () => unknown][] = [
    ['HqYes', 'HqYesbtn', '同意会签', 'btn_showHqYes', signs(true)],
    ['HqNo', 'HqNobtn', '不同意会签', 'btn_showHqNo', signs(false)],
    ['next', 'nextbtn', '下一步', 'btn_showNext', goesOn],
    ['over', 'overbtn', '结束', 'btn_showOver', () => openStep(page, 'opennextstep', whole())],
    [
      'back',
      'backbtn',
      '退回',
      'btn_showBack',
      () => openStep(page, 'openbackstep', { ...where(), ...(returnsOpinion && opinion()) }),
    ],
    [
      'this',
      'gothis',
      '撤回',
      'btn_showthis',
      () => openStep(page, 'opengothisback', { ...where(), ...opinion() }),
    ],
    ['Dis', 'Disbtn', '分发', 'btn_showDis', () => openStep(page, 'opennextstep', whole())],
    ['term', 'termbtn', '强制结束', 'btn_showTem', () => GoTerm(form)],
    ['Del', 'Delbtn', '删除', 'btn_showDel', () => deletes(form)],
  ]
  const offered = new Set(buttons ?? ['next', 'over', 'back', 'Dis', 'term', 'Del'])
  if (way) offered.add('HqYes').add('HqNo')
  /** The page of the next step offers the end where none is left, which serves forms without a button for it. */
  const endsByNext = () => model.btn_showOver && !offered.has('over')

  // The names are the keys under which the answers are looked up, so their uneven spelling
  // matters. Each handler gets the shared form and therefore works on the model as it is when the
  // answer arrives.
  Object.assign(page.answers, {
    nextStepCallBack: (text: string) => NewGoNext(form, JSON.parse(text) as StepRequest),
    backStepCallBack: (text: string) => NewGoBack(form, JSON.parse(text) as StepRequest),
    overStepCallBack: (text: string) => NewOverStep(form, JSON.parse(text) as Distribution),
    freenextstepcallback: (text: string) => FreeGoNext(form, JSON.parse(text) as StepRequest),
    freeoverStepCallBack: (text: string) => FreeOverStep(form, JSON.parse(text) as Distribution),
  })

  // This is evaluated on each call, so the form stops being new as soon as the model holds an
  // instance id.
  const isNew = () => !wfmodel.flow_instanceid
  const closing = computed(() =>
    lockOf(
      { status: wfmodel.flow_status_name, ideas: model.wfdeallist, applicant: record.employeeName },
      { lock, isflowend },
    ),
  )

  return {
    labels: { files: '附件', ideas: '审批', agreement: '是否同意', opinion: '我的意见' },
    header,
    opinion: wfmodel,
    applicant: () => ({
      name: record.employeeName,
      place: `${record.employeeDeptName} ${record.employeeStationName}`,
      date: day(record.applyTime),
    }),
    status: () => wfmodel.flow_status_name,
    isNew,
    key: () => record.buzPKID,
    closing: () => closing.value,
    async read() {
      // A flow can't be started without its version, so a new request stops here; a stored one
      // passes without it.
      if (isNew() && !wfmodel.flow_versionid) {
        await alert('缺少流程启动的必要信息，无法继续操作，请联系系统管理员')
        return false
      }
      // The flags arrive in the model on their own time, and the buttons appear once they are set.
      void getflowbtns(office, model)
      return isNew() ? InitBaseInfo(office, record, definition.title) : readRequest()
    },
    // The first save sends the contents together with the start of the flow, as typed parameters
    // for a procedure or as the saved columns otherwise. A refused start is reported by accepted
    // and brings no success message.
    async save() {
      if (isNew()) {
        const contents = procedure ? { fucParms: typed(procedure.parameters(record)) } : { record: saved() }
        const outcome = await during('保存中...', () => startFlow(office, model, contents))
        if (await accepted(outcome)) void alert('保存数据成功')
        return
      }
      const outcome = await during('保存中...', update)
      if (await accepted(outcome, { before: '保存主单数据失败,' })) toast('保存成功')
    },
    // A button needs both to be offered by the request and to be allowed by the server's flag; the
    // exception is the next button standing in for the end.
    steps: () =>
      steps.flatMap(([step, id, label, flag, run]) =>
        offered.has(step) && (model[flag] || (step === 'next' && endsByNext())) ? [{ id, label, run }] : [],
      ),
    decides: () => model.btn_showBack || model.btn_showHqYes,
    ideas: () => model.wfdeallist,
    chart: () => GetFlowSvg(office, model),
    attachments: () =>
      model.filelist.map(({ file_id, file_realname }) => ({ id: file_id, name: file_realname, isOwn: true })),
    async attach() {
      const owner = {
        form_id: record.buzPKID,
        form_type: wfmodel.attach_form_type,
        save_type: record.flow_attach_savetype,
      }
      // The list is read again after an upload, since only the server knows the new file's id.
      if (await uploadPhoto(office, 'uploadImage', owner, { gallery: true })) await readFiles()
    },
    async detach({ id }) {
      const outcome = await office.newauth('del_filelist_url', { fileId: id })
      // The file leaves the list only once the server has accepted the deletion, and no new read
      // is needed.
      if (await accepted(outcome)) model.filelist = model.filelist.filter(({ file_id }) => file_id !== id)
    },
    download: ({ id, name }) => createDownload(office, { file_id: id, file_realname: name }),
  }
}

export const recordServer: ServerKind<Header, RecordRequest> = { blank: newHeader, serve }
