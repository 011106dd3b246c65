/*
 * Turns the description of a controller-backed request into the RequestServer that a form works
 * with. Calling serve copies the page's ids into the shared record and flow and registers the step
 * callbacks; read then either begins a new request or loads the record and its flow together.
 * Server answers land in shallow refs for buttons, ideas, log and files, which the returned
 * functions read. Whether the record's key is a nonzero number decides between beginning and
 * loading, and between the add and update members. Row lists are available through brought only
 * after the record has been read.
 */
import { reactive, shallowRef } from 'vue'
import { rowOf, rowsOf, type Row } from '../../core/answers'
import { auth, callController, getMyInfo } from '../../core/firstserver'
import { day, today } from '../../core/dates'
import { downloadFirstFile, GetFileInfoList, uploadFirstPhoto, type FirstFile } from '../../core/firstfiles'
import { firstArchiveRooms } from '../../core/firstlookups'
import { accepted, answerOf } from '../../core/office'
import type { Settings } from '../../core/settings'
import { alert, during, toast } from '../../platform/dialogs'
import {
  dealWith,
  GetDataLog,
  GetFlowSvgNodeStr,
  GetWFDetailInfo,
  InitWF,
  newFirstFlow,
  type EndChoice,
  type StepChoice,
} from '../../workflow/firstflow'
import { ways } from '../../workflow/firstqueries'
import type { FlowIdea } from '../../workflow/model'
import { area, choice, shown, text, type Fields } from './fields'
import type { Basis, RequestServer, ServerKind } from './server'

/** A request of the first generation: a record behind its module's controller. */
export interface ControllerRequest {
  /** The flow type. */
  flow: string
  controller: string
  /** The controller's members that read, create and change the record; some records can't be changed. */
  members: { load: string; add: string; update?: string }
  /** What the record's key is called. */
  key?: string
  /** Under which kind the server logs what is done with the record. */
  log: keyof Settings['common']['Buztype']
  /** Whether the page is for those who decide about the request. */
  approves?: boolean
  /** The steps that an approver may take whatever the engine allows. */
  steps?: readonly (keyof typeof ways)[]
  /** Whether photos are taken only on the page on which the request began. */
  closesPhotos?: boolean
  /** The path that removes an attachment. */
  removesFiles?: string
}

/**
 * A function, so that forms don't share one object. The names matter as well as the values:
 * readRecord copies only names that the record already has, so a header value that isn't listed
 * here is not taken over from the controller's row.
 */
export const newFirstHeader = () => ({
  /** The request's id in the workflow, which every step carries. */
  in_sp_id: 0 as string | number,
  in_sp_man: '',
  in_makeman_id: '' as string | number,
  in_makeman_name: '',
  in_office_no: '' as string | number,
  in_office_code: '',
  in_office_name: '',
  in_dep_station_id: '' as string | number,
  in_dep_station_name: '',
  in_sp_caption: '',
  in_arch_code: '',
  in_arch_name: '',
  in_file_no: '',
  applyTime: '',
  /** The user's posts, for server functions; each module's controller knows one of the two. */
  curUserStations: '',
  stationString: '',
})
export type FirstHeader = ReturnType<typeof newFirstHeader>

const header: Fields = {
  in_sp_caption: area('请示标题：'),
  in_arch_name: choice('档案室：', {
    control: 'dnpicker',
    rows: firstArchiveRooms,
    keepsText: true,
    // The field itself keeps the room's text, so the code has to be stored beside it whenever a
    // row is chosen.
    sets: ({ value }) => ({ in_arch_code: value }),
  }),
  in_sp_man: text('主送人：'),
  in_file_no: shown('请示编号：'),
}

function serve(request: ControllerRequest, basis: Basis<FirstHeader>): RequestServer {
  const {
    controller,
    members,
    key = 'buzPKID',
    log,
    approves,
    steps,
    removesFiles = 'SendGoods/DelFileInfo',
  } = request
  const { definition, page, record } = basis
  const flow = reactive(newFirstFlow(request.flow))
  const buttons = shallowRef<readonly number[]>([])
  const ideas = shallowRef<FlowIdea[]>([])
  const logged = shallowRef<string[]>([])
  const files = shallowRef<FirstFile[]>([])

  // Without an id from the page both default to 0, which isNew reads as a new request and readFlow
  // as a flow that has yet to be set up.
  const { appO_Id = 0, appid = 0, viewflag } = page.extras
  // A controller that doesn't name the request's id goes by that of the record.
  Object.assign(record, { [key]: appO_Id, in_sp_id: appO_Id })
  Object.assign(flow, { appOId: appO_Id, appID: appid })

  const recordKey = () => record[key] as string | number
  // Ids may be numbers or strings: 0, '0' and '' all count as new, while '57' doesn't. The answer
  // changes within save, as soon as the new key is stored.
  const isNew = () => !Number(recordKey())

  async function readLog() {
    logged.value = await GetDataLog(recordKey(), log)
  }
  async function readFiles() {
    // If no list comes back, the one already shown stays.
    files.value = (await GetFileInfoList(recordKey(), definition.title)) ?? files.value
  }

  async function attach() {
    if (await uploadFirstPhoto(recordKey(), definition.title)) await readFiles()
  }

  /** The record as the controller gave it, lists included. */
  let loaded: Row | undefined
  async function readRecord(): Promise<boolean> {
    const outcome = await callController(controller, members.load, { [key]: recordKey() })
    const answer = await answerOf(outcome, { first: 'errorMsgTxt' })
    if (!answer) return false
    const row = (loaded = rowOf(answer))
    // Only names already on the record are filled. A null becomes '', a name that the row lacks
    // keeps its value, and the key stays the one that was asked for. Since in_sp_id is an ordinary
    // name here, a row that has it replaces the page's id.
    for (const name of Object.keys(record))
      if (row && name in row && name !== key) Object.assign(record, { [name]: row[name] ?? '' })
    return row !== undefined
  }

  /** A request that was saved but never sent on has no flow yet. */
  async function readFlow(): Promise<boolean> {
    if (!Number(flow.appID)) return InitWF(flow)
    const detail = await GetWFDetailInfo(flow)
    if (detail) {
      buttons.value = detail.buttons
      ideas.value = detail.ideas
    }
    // Without details the buttons and ideas stay as they were, and read reports failure.
    return detail !== undefined
  }

  // Fills in the applicant from the signed-in user. The user and the flow are fetched together,
  // but a missing user ends it before anything is written to the record.
  async function begin(): Promise<boolean> {
    const [user, flowIsKnown] = await Promise.all([getMyInfo(), readFlow()])
    if (!user) return false
    Object.assign(record, {
      in_makeman_id: user.userID,
      in_makeman_name: user.userChnName,
      in_office_no: user.deptID,
      in_office_code: user.deptCode,
      in_office_name: user.deptName,
      in_dep_station_id: user.stationID,
      in_dep_station_name: user.stationName,
      curUserStations: user.curUserStations,
      stationString: user.stationString,
      applyTime: today(),
    })
    // A number that isn't granted doesn't stop the request: in_file_no just stays as it is, and
    // the result depends on the flow alone.
    const number = await auth('Common/GetQSNo', { in_field_name: definition.title })
    if (number.is === 'accepted') record.in_file_no = String(number.answer.executedModel ?? '')
    return flowIsKnown
  }

  // Builds the callback for one way of dealing with the request. Title and key are read when the
  // callback runs, not when it is registered, so a record saved in the meantime passes on its
  // current values. The choice arrives as JSON text, and its shape isn't checked.
  const step = (way: keyof typeof ways) => (text: string) => {
    // An end keeps the title and the record under which the flow runs.
    if (way !== 'over') Object.assign(flow, { appTitle: record.in_sp_caption, appOId: recordKey() })
    return dealWith(way, page, flow, record.in_sp_id, JSON.parse(text) as StepChoice & EndChoice)
  }
  Object.assign(page.answers, {
    nextStepCallBack: step('next'),
    backStepCallBack: step('back'),
    overStepCallBack: step('over'),
  })

  const opens = (stepPage: string) => () => {
    // The step page gets the flow's ids, not the form's values, so the record must have been saved
    // first.
    if (isNew()) return alert('请先保证基本信息！')
    const { appID, appTID, appVersion, condition, isNewFlag } = flow
    page.open(`../workflow/${stepPage}`, { appID, appTID, appVersion, condition, isNewFlag })
  }
  const allSteps = [
    { code: ways.next, id: 'nextbtn', label: '转下一步', run: opens('nextstep') },
    { code: ways.over, id: 'overbtn', label: '结束', run: opens('overstep') },
    { code: ways.back, id: 'backbtn', label: '退回', run: opens('backstep') },
  ]
  // Chooses the step codes in order of precedence. An approver with fixed steps such as ['over']
  // gets just that one, even while buttons is empty. Other approvers get the engine's buttons, and
  // none without viewflag. Applicants can only send the request on.
  const allowed = () => {
    if (approves && steps) return steps.map((name) => ways[name])
    if (approves) return viewflag ? buttons.value : []
    return [ways.next]
  }

  return {
    labels: { files: '附件信息', ideas: '办理情况', agreement: '是否同意:', opinion: '我的意见:' },
    header,
    opinion: flow,
    applicant: () => ({
      name: record.in_makeman_name,
      place: `${record.in_office_name} ${record.in_dep_station_name}`,
      date: day(record.applyTime),
    }),
    status: () => '',
    isNew,
    key: recordKey,
    // Without an update member, a record locks as soon as it has a key, which matches save doing
    // nothing in that case.
    closing: () => ({ locked: !isNew() && !members.update, rowsOpen: !approves }),
    async read() {
      if (isNew()) return begin()
      // Files and log are not awaited, so neither holds up the form nor affects the result.
      void readFiles()
      void readLog()
      const [hasRecord, hasFlow] = await Promise.all([readRecord(), readFlow()])
      return hasRecord && hasFlow
    },
    brought: (list) => loaded && rowsOf(loaded[list]),
    async save() {
      const member = isNew() ? members.add : members.update
      if (!member) return
      const outcome = await during('保存中...', () =>
        callController(controller, member, { ...record, isNew: isNew() }),
      )
      const answer = await answerOf(outcome, { first: 'errorMsgTxt' })
      if (!answer) return
      // The key hasn't been replaced yet, so isNew still tells whether this save created the
      // record.
      if (isNew()) {
        // With the default key, an answer of buzPKID 57 and in_sp_id 90 makes later saves use the
        // update member and later steps carry 90. An id that the answer lacks becomes 0.
        const { [key]: newKey, in_sp_id } = rowOf(answer) ?? {}
        Object.assign(record, { [key]: newKey ?? 0, in_sp_id: in_sp_id ?? 0 })
      }
      void readLog()
      toast('保存成功')
    },
    // Filtering keeps the order of allSteps, whatever the order of the allowed codes.
    steps: () => allSteps.filter(({ code }) => allowed().includes(code)),
    decides: () => approves === true,
    ideas: () => ideas.value,
    log: () => logged.value,
    chart: () => GetFlowSvgNodeStr(flow),
    attachments: () =>
      files.value.map(({ file_ID, file_Realname, file_ClientType }) => ({
        id: file_ID,
        name: file_Realname,
        isOwn: Number(file_ClientType) === 2,
      })),
    attach: request.closesPhotos && appO_Id ? undefined : attach,
    async detach({ id }) {
      const outcome = await auth(removesFiles, { file_id: id })
      // The file leaves the list only once the server has accepted its removal; the list isn't
      // read again.
      if (await accepted(outcome, { first: 'errorMsgTxt' })) {
        files.value = files.value.filter(({ file_ID }) => file_ID !== id)
      }
    },
    download: ({ id, name }) => downloadFirstFile({ file_ID: id, file_Realname: name }),
  }
}

export const controllerServer: ServerKind<FirstHeader, ControllerRequest> = { blank: newFirstHeader, serve }
