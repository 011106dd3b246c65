import { computed, reactive, ref } from 'vue'
import { usePage } from '../../pages/pages'
import { alert, during, toast } from '../../platform/dialogs'
import { rowOf } from '../../core/answers'
import { InitBaseInfo } from '../../core/baseinfo'
import { NewGetFileInfoList } from '../../core/downloads'
import { accepted, useOffice } from '../../core/office'
import { once } from '../../core/once'
import { openStep } from '../../core/openers'
import { getsheetranscfg } from '../../core/sheetconfig'
import { newFlowModel, type FlowModel } from '../../workflow/model'
import {
  GoDelete,
  GoTerm,
  NewGoBack,
  NewGoNext,
  NewOverStep,
  type Distribution,
  type StepRequest,
} from '../../workflow/steps'
import { GetWFDetail, getflowbtns, startFlow } from '../../workflow/wf'
import type { Button, FormDefinition } from './definition'
import { initialValues, isEmpty, savedValues, type Fields, type Values } from './fields'
import { lockOf } from './lock'

type PageModel<F extends Fields> = FlowModel & { dataModel: Values<F> }

/** The life of one request on its page: opening, saving, and its way through the workflow. */
export function useRequestForm<F extends Fields>(definition: FormDefinition<F>) {
  const page = usePage()
  const office = useOffice()
  const { fields, table, key = `${table}_id`, lock = 'never', isflowend = false } = definition

  const flow = newFlowModel()
  const model = reactive({
    ...flow,
    dataModel: { ...flow.dataModel, ...initialValues(fields) },
  }) as PageModel<F>
  const { dataModel, wfmodel } = model
  /** Nothing is written before the page has read what it stands on. */
  const phase = ref<'loading' | 'ready' | 'failed' | 'astray'>('loading')

  const isNew = computed(() => !wfmodel.flow_instanceid)
  const closing = computed(() =>
    lockOf(
      { status: wfmodel.flow_status_name, ideas: model.wfdeallist, applicant: dataModel.employeeName },
      { lock, isflowend },
    ),
  )
  const locked = computed(() => closing.value.locked || definition.readOnly === true)
  /** Whether rows and attachments may be changed: they need a saved record. */
  const chanpmingxi = computed(() => !isNew.value && closing.value.rowsOpen && !definition.readOnly)

  async function readRecord(): Promise<boolean> {
    const outcome = await office.newauth('singlequery_url', {
      TableName: table,
      PKFieldName: key,
      BuzPKID: dataModel.buzPKID,
    })
    const row =
      (await accepted(outcome, { first: 'errorMsgTxt' })) && 'answer' in outcome && rowOf(outcome.answer)
    if (!row) return false
    for (const [name, field] of Object.entries(fields)) {
      if (field.saved) Object.assign(dataModel, { [name]: row[name] ?? field.initial })
    }
    return true
  }

  async function readFiles() {
    const files = await NewGetFileInfoList(office, dataModel.buzPKID, wfmodel.attach_form_type)
    if (files) model.filelist = files
  }

  /** Reads the header and the record; the record waits for the header where only that knows its key. */
  async function readRequest(): Promise<boolean> {
    const record = dataModel.buzPKID ? readRecord() : undefined
    const header = await accepted(await GetWFDetail(office, model))
    if (header) void readFiles()
    return (await (record ?? (header && readRecord()))) && header
  }

  const open = once(async () => {
    phase.value = 'loading'
    void getflowbtns(office, model)
    const opened = isNew.value ? InitBaseInfo(office, dataModel, definition.title) : readRequest()
    phase.value = (await opened) ? 'ready' : 'failed'
  })

  function start() {
    const { buzPKID, flow_attach_savetype, ...ids } = page.extras
    for (const name of ['flow_versionid', 'flow_instanceid', 'flow_bookmark', 'flow_todolistid', 'flow_id']) {
      Object.assign(wfmodel, { [name]: ids[name] ?? '' })
    }
    if (!wfmodel.flow_instanceid && !wfmodel.flow_versionid) {
      phase.value = 'astray'
      return alert('缺少流程启动的必要信息，无法继续操作，请联系系统管理员')
    }
    Object.assign(dataModel, { buzPKID: buzPKID ?? 0, flow_attach_savetype: flow_attach_savetype ?? 0 })
    return open()
  }

  /** The first reason not to save. */
  function objection(): string | undefined {
    const missing = Object.entries(fields).flatMap(([name, field]) =>
      field.missing ? [[name, field.missing] as const] : [],
    )
    for (const check of definition.checks ?? missing) {
      const message =
        typeof check === 'function'
          ? check(form)
          : isEmpty(dataModel[check[0] as keyof typeof dataModel]) && check[1]
      if (message) return message
    }
  }

  const save = once(async () => {
    if (phase.value !== 'ready' || locked.value) return
    const message = objection()
    if (message) return alert(message)
    const record = { ...savedValues(fields, dataModel, definition.record), ...definition.adds?.(form) }
    if (isNew.value) {
      const outcome = await during('保存中...', () => startFlow(office, model, { record }))
      if (await accepted(outcome)) await alert('保存数据成功')
      return
    }
    const outcome = await during('保存中...', () =>
      office.newauth('buzupdate_url', {
        TableName: table,
        PKFieldName: key,
        BuzPKID: dataModel.buzPKID,
        BuzJSON: JSON.stringify(record),
      }),
    )
    if (await accepted(outcome, { before: '保存主单数据失败,' })) toast('保存成功')
  })

  /** Takes a value that the user has chosen or typed. */
  function change(name: keyof F & string, value: unknown) {
    Object.assign(dataModel, { [name]: value })
    const values = dataModel as Record<string, string>
    for (const [from, to] of definition.periods ?? []) {
      const [first, last] = [values[from], values[to]]
      if ((name === from || name === to) && first && last && last < first) {
        Object.assign(dataModel, { [name]: '' })
        return void alert('结束日期不能小于开始日期！')
      }
    }
    definition.changed?.(form, name)
  }

  const place = () => {
    const { flow_instanceid, flow_bookmark, flow_todolistid } = wfmodel
    return { flow_instanceid, flow_bookmark, flow_todolistid }
  }
  const whole = () => ({ ...place(), buzPKID: dataModel.buzPKID, flow_versionid: wfmodel.flow_versionid })
  const opinion = () => ({ mcomment: wfmodel.appIdea, magree: wfmodel.oaSPYJValue })

  const steps: Record<Button, () => unknown> = {
    next() {
      const message = definition.beforeNext?.(form)
      return message ? alert(message) : openStep(page, 'opennextstep', { ...whole(), ...opinion() })
    },
    over: () => openStep(page, 'opennextstep', whole()),
    Dis: () => openStep(page, 'opennextstep', whole()),
    back: () =>
      openStep(page, 'openbackstep', { ...place(), ...(definition.returnsOpinion !== false && opinion()) }),
    this: () => openStep(page, 'opengothisback', { ...place(), ...opinion() }),
    term: () => GoTerm(form),
    Del: () => GoDelete(form),
  }

  Object.assign(page.answers, {
    nextStepCallBack: (text: string) => NewGoNext(form, JSON.parse(text) as StepRequest),
    backStepCallBack: (text: string) => NewGoBack(form, JSON.parse(text) as StepRequest),
    overStepCallBack: (text: string) => NewOverStep(form, JSON.parse(text) as Distribution),
  })
  page.beforeBack = () => {
    if (definition.reloadOnBack) void getsheetranscfg(office)
  }

  const form = {
    definition,
    page,
    office,
    model,
    /** The record and its header, as the page shows them. */
    record: dataModel,
    phase,
    isNew,
    locked,
    chanpmingxi,
    open,
    save,
    change,
    steps,
    readFiles,
  }
  definition.setup?.(form)
  void start()
  return form
}

export type RequestForm<F extends Fields = Fields> = ReturnType<typeof useRequestForm<F>>
