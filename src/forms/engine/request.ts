import { reactive } from 'vue'
import { serviceFiles } from '../../attachments/stores'
import { rowOf, type Row } from '../../core/answers'
import { GetFlowFileNo, InitBaseInfo } from '../../core/baseinfo'
import { Deeds } from '../../core/deeds'
import { accepted, answerOf } from '../../core/office'
import { singleFlight } from '../../core/once'
import { functionCall, typed, type Parameter } from '../../core/procedures'
import { alert, during, toast } from '../../platform/dialogs'
import { newFlowModel, newHeader, type Header } from '../../workflow/model'
import { startsOnce } from '../../workflow/start'
import { GetWFDetail, startFlow } from '../../workflow/wf'
import { formsOf } from './definition'
import { useFlow, type FlowRules } from './flow'
import type { Basis, Keeping } from './keeping'

/** A request of the second generation: a row of a server table that travels with a flow. */
export interface RequestRules extends FlowRules {
  table: string
  /** The table's key, where it isn't the table's name followed by _id. */
  key?: string
  /** The stored function that keeps the record, in place of the record service. */
  procedure?: { name: string; parameters(record: Row): readonly Parameter[] }
  /** How the result of a save after the first is shown. */
  messages?: {
    /** By default a toast. */
    saved?: 'alert'
    /** The field of a refusal that is shown as it is; by default `errorMsg` is shown after a prefix. */
    refused?: 'errorMsg' | 'errorMsgTxt'
  }
  photos?: {
    /** Whether one may come from the gallery; by default it may. */
    gallery?: boolean | ((record: Row) => boolean)
    /** The field with the address that the server draws into each. */
    stamp?: string
    /** How the file service keeps them, where it isn't as the flow says. */
    saveType?: number
  }
}

function keep(rules: RequestRules & { title: string }, basis: Basis<Header>): Keeping {
  const {
    title,
    table,
    key = `${table}_id`,
    procedure,
    messages: { saved, refused } = {},
    photos: { gallery, stamp, saveType } = {},
  } = rules
  const { page, office, record } = basis
  const model = reactive({ ...newFlowModel(), dataModel: record })
  const { wfmodel } = model
  const flow = useFlow(rules, { office, page, model, deeds: new Deeds() }, basis)
  const place = () => ({ TableName: table, PKFieldName: key, BuzPKID: record.buzPKID })
  const isNew = () => !wfmodel.flow_instanceid

  const { buzPKID = 0, flow_attach_savetype = 0, ...ids } = page.extras
  Object.assign(record, { buzPKID, flow_attach_savetype })
  for (const name of ['flow_versionid', 'flow_instanceid', 'flow_bookmark', 'flow_todolistid', 'flow_id']) {
    Object.assign(wfmodel, { [name]: ids[name] ?? '' })
  }

  const ask = () => office.newauth('singlequery_url', place())

  async function readRecord(): Promise<boolean> {
    const answer = await answerOf(await ask(), { first: 'errorMsgTxt' })
    const row = answer && rowOf(answer)
    if (row) basis.take(row)
    return row !== undefined
  }

  /** The record waits for the header where only that knows its key. */
  async function readRequest(): Promise<boolean> {
    void flow.buttons?.load()
    const reading = record.buzPKID ? readRecord() : undefined
    const outcome = await GetWFDetail(office, model)
    const hasHeader = (await accepted(outcome)) && outcome.is === 'accepted' && !!rowOf(outcome.answer)
    return (await (reading ?? (hasHeader && readRecord()))) && hasHeader
  }

  async function update(quiet: boolean): Promise<boolean> {
    const outcome = await (procedure
      ? office.newauth(
          'funcnonequery_url',
          functionCall(procedure.name, procedure.parameters(basis.values())),
        )
      : office.newauth('buzupdate_url', { ...place(), BuzJSON: JSON.stringify(basis.columns()) }))
    // An answer can carry its flag in two spellings, which need not agree.
    if (outcome.is === 'accepted' && outcome.answer.isSucceed === false)
      return accepted({ ...outcome, is: 'refused' }, { first: 'errorMsgTxt' })
    const isSaved = await accepted(outcome, refused ? { first: refused } : { before: '保存主单数据失败,' })
    if (isSaved && !quiet) void (saved === 'alert' ? alert : toast)('保存成功')
    return isSaved
  }

  const contents = () =>
    procedure ? { fucParms: typed(procedure.parameters(basis.values())) } : { record: basis.columns() }
  const drawNumber = singleFlight(() => GetFlowFileNo(office, record, title))
  const start = startsOnce(office, model, {
    drawNumber,
    take: basis.take,
    create: () => startFlow(office, model, contents()),
    update: () => update(true),
    onRefused: accepted,
  })

  /** The kind under which the files are kept comes with the start, or else with the header. */
  async function owner() {
    if (!wfmodel.attach_form_type && (await GetWFDetail(office, model)).is !== 'accepted') return
    return {
      form_id: record.buzPKID,
      form_type: wfmodel.attach_form_type,
      save_type: saveType ?? record.flow_attach_savetype,
    }
  }

  return {
    flow,
    files: serviceFiles(office, owner, {
      gallery: typeof gallery === 'function' ? () => gallery(record) : gallery,
      stamp: stamp ? () => record[stamp] : undefined,
    }),
    lock: { rows: 'cameBack' },
    record: {
      key: () => record.buzPKID,
      isNew,
      ask,
      formType: async () => (await owner())?.form_type,
      async read() {
        if (!isNew()) return readRequest()
        if (wfmodel.flow_versionid) return InitBaseInfo(office, record, title, drawNumber)
        await alert('缺少流程启动的必要信息，无法继续操作，请联系系统管理员')
        return false
      },
      async save({ quiet }) {
        if (!isNew()) return during('保存中...', () => update(quiet))
        const isSaved = await during('保存中...', start)
        if (!isNew()) void flow.buttons?.load()
        if (isSaved) void alert('保存数据成功')
        return isSaved
      },
    },
  }
}

/** A request form of the second generation. */
export const requestForm = formsOf({ blank: newHeader, keep })
