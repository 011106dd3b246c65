import { reactive, shallowRef } from 'vue'
import { firstFiles, type FirstFileRules } from '../../attachments/stores'
import { rowOf, type Row } from '../../core/answers'
import { day, today } from '../../core/dates'
import { Deeds, isDoubtful } from '../../core/deeds'
import { firstArchiveRooms } from '../../core/firstlookups'
import { auth, callController, getMyInfo } from '../../core/firstserver'
import { answerOf } from '../../core/office'
import type { Settings } from '../../core/settings'
import { textOf } from '../../core/values'
import { area, choice, kept, shown, text, valuesOf } from '../../fields'
import { alert, during, toast } from '../../platform/dialogs'
import {
  firstSteps,
  GetDataLog,
  GetFlowSvgNodeStr,
  GetWFDetailInfo,
  InitWF,
  myDrafts,
  newFirstFlow,
} from '../../workflow/firstflow'
import { ways } from '../../workflow/firstqueries'
import type { FlowIdea } from '../../workflow/model'
import { SPYJPickerShow } from '../../workflow/opinion'
import { useController } from './controller'
import { formsOf } from './definition'
import type { Basis, Keeping, Step } from './keeping'

type FirstWay = keyof typeof ways

/** A request of the first generation: a record behind its module's controller. */
export interface FirstRules extends FirstFileRules {
  /** The flow type. */
  flow: string
  controller: string
  /** The controller's members that read, create and change the record; some records can't be changed. */
  members: { load: string; add: string; update?: string }
  /** What the record's key is called. */
  key?: string
  /** What else is taken from the answer to the first save; by default the request's id. */
  takes?: readonly string[]
  /** Under which kind the server logs what is done with the record. */
  log: keyof Settings['common']['Buztype']
  /** Whether the page is for those who decide about the request; one that `edits` lets them change header, rows and photos too. */
  approves?: boolean | 'edits'
  /** The steps that an approver may take whatever the engine allows. */
  steps?: readonly FirstWay[]
  /** The buttons of an approval page, where it hasn't all three. */
  buttons?: readonly FirstWay[]
  /** The page of the next step, where it isn't the usual. */
  nextPage?: 'nextstepnew'
  /** The kind under which attachments are kept, where it isn't the title. */
  fileKind?: string
  /** Whether photos are taken only on the page on which the request began. */
  closesPhotos?: boolean
}

const newFirstHeader = () => ({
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
  in_arch_name: '请选择',
  in_file_no: '',
  applyTime: '',
  /** The user's posts, for server functions; each module's controller knows one of the two. */
  curUserStations: '',
  stationString: '',
})
export type FirstHeader = ReturnType<typeof newFirstHeader>

const header = {
  in_makeman_name: shown('申请人：'),
  in_office_name: shown('申请部门：'),
  in_dep_station_name: shown('申请人岗位：'),
  applyTime: shown('申请时间：', { reads: (time) => day(textOf(time)) }),
  in_sp_caption: area('请示标题：'),
  in_arch_name: choice('档案室：', {
    control: 'dnpicker',
    rows: firstArchiveRooms,
    keepsText: true,
    sets: ({ value }) => ({ in_arch_code: value }),
  }),
  in_arch_code: kept(''),
  in_sp_man: text('主送人：'),
  in_file_no: shown('请示编号：'),
}

const words = {
  files: '附件信息',
  addsFile: '上传图片',
  downloads: '查看已下载文件',
  ideas: '办理情况',
  beforeIdea: '办理意见：',
  agreement: '是否同意:',
  opinion: '我的意见:',
}

function keep(rules: FirstRules & { title: string }, basis: Basis<FirstHeader>): Keeping {
  const {
    title,
    controller,
    members,
    key = 'buzPKID',
    takes = ['in_sp_id'],
    approves,
    nextPage = 'nextstep',
  } = rules
  const { page, record } = basis
  const flow = reactive(newFirstFlow(rules.flow))
  const buttons = shallowRef<readonly number[]>([])
  const ideas = shallowRef<FlowIdea[]>([])
  const logged = shallowRef<string[]>([])
  const deeds = new Deeds()

  const { appO_Id = 0, appid = 0, viewflag } = page.extras
  // A controller that doesn't name the request's id goes by that of the record.
  Object.assign(record, { [key]: appO_Id, in_sp_id: appO_Id })
  Object.assign(flow, { appOId: appO_Id, appID: appid })

  const recordKey = () => record[key] as string | number
  const isNew = () => !Number(recordKey())
  const load = (of: unknown) => callController(controller, members.load, { [key]: of })
  const { readRecord, ...reading } = useController(basis, key, () => load(recordKey()))
  const readLog = async () => (logged.value = await GetDataLog(recordKey(), rules.log))

  /** A request that was saved but never sent on has no flow yet. */
  async function readFlow(): Promise<boolean> {
    if (!Number(flow.appID)) return InitWF(flow)
    const detail = await GetWFDetailInfo(flow)
    buttons.value = detail?.buttons ?? []
    ideas.value = detail?.ideas ?? []
    return detail !== undefined
  }

  /** Tells whether the server has answered. */
  async function drawNumber(): Promise<boolean> {
    const number = await auth('Common/GetQSNo', { in_field_name: title })
    if (number.is === 'accepted') record.in_file_no = textOf(number.answer.executedModel)
    return !isDoubtful(number)
  }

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
    await drawNumber()
    return flowIsKnown
  }

  function takeKeys(added: Row, newKey = added[key]) {
    for (const name of takes) record[name] = added[name] ?? record[name]
    record[key as 'buzPKID'] = newKey ?? 0
  }

  /** Looks among the user's newest drafts for the one with this request's number; nothing when the server doesn't tell. */
  async function findAdded(): Promise<boolean | undefined> {
    const drafts = await myDrafts(flow)
    for (const draft of drafts?.slice(0, 5) ?? []) {
      const outcome = await load(draft)
      if (isDoubtful(outcome)) return
      const row = outcome.is === 'accepted' && rowOf(outcome.answer)
      if (row && record.in_file_no && row.in_file_no === record.in_file_no) takeKeys(row, draft)
      if (!isNew()) return true
    }
    return drafts && false
  }

  const send = (member: string) => callController(controller, member, { ...basis.values(), isNew: isNew() })
  const refusal = { first: 'errorMsgTxt' } as const
  const update = async () => !members.update || !!(await answerOf(await send(members.update), refusal))

  /** What the last save has sent that may have reached the server. */
  let doubted = ''
  const entered = () => JSON.stringify({ ...basis.columns(), ...valuesOf(record, Object.keys(header)) })

  /** The user may have typed on since; a record that can't be changed is shown as the server has it. */
  async function catchUp(): Promise<boolean> {
    if (members.update || doubted === entered()) return update()
    await readRecord()
    await alert('上一次保存已经成功，之后的修改不能再保存')
    return false
  }

  async function add(): Promise<boolean> {
    const wasFound = !!doubted && (await findAdded())
    if (wasFound !== false) return !!wasFound && catchUp()
    if (!record.in_file_no && !(await drawNumber())) return false
    const sent = entered()
    const outcome = await send(members.add)
    if (outcome.is === 'accepted') takeKeys(rowOf(outcome.answer) ?? {})
    if (outcome.is === 'accepted' || isDoubtful(outcome)) doubted = sent
    if (isNew() && doubted) await findAdded()
    if (isNew() && (await answerOf(outcome, refusal))) toast('还不能确认是否保存成功，请再保存一次')
    return !isNew()
  }

  const { open, dealWith } = firstSteps(page, flow, deeds, ideas)
  const answers = (way: FirstWay) => async (text: string) => {
    if (way === 'next' && !(await basis.maySend())) return
    // An end keeps the title and the record under which the flow runs.
    if (way !== 'over') Object.assign(flow, { appTitle: record.in_sp_caption, appOId: recordKey() })
    await dealWith(way, record.in_sp_id, JSON.parse(text))
  }
  Object.assign(page.answers, {
    nextStepCallBack: answers('next'),
    backStepCallBack: answers('back'),
    overStepCallBack: answers('over'),
  })

  const steps = (
    [
      ['next', '转下一步', nextPage],
      ['over', '结束', 'overstep'],
      ['back', '退回', 'backstep'],
    ] as const
  ).map(
    ([way, label, stepPage]) =>
      ({
        way,
        id: `${way}btn`,
        label,
        carries: 'agreement',
        run: () => open(stepPage, recordKey()),
      }) satisfies Step,
  )

  function isAllowed({ way }: { way: FirstWay }) {
    if (!approves) return way === 'next'
    return (
      rules.steps?.includes(way) ??
      (!!viewflag && buttons.value.includes(ways[way]) && (rules.buttons?.includes(way) ?? true))
    )
  }

  const files = firstFiles(recordKey, rules.fileKind ?? title, rules)
  const isLimited = approves === true
  return {
    words,
    files: rules.closesPhotos && appO_Id ? { ...files, photos: undefined } : files,
    closing: () => ({ record: !isNew() && !members.update, rows: isLimited, files: isLimited }),
    record: {
      ...reading,
      key: recordKey,
      isNew,
      async read() {
        if (isNew()) return begin()
        void readLog()
        return (await Promise.all([readRecord(), readFlow()])).every(Boolean)
      },
      async save({ quiet }) {
        const isSaved = await during('保存中...', isNew() ? add : update)
        if (isSaved) void readLog()
        if (isSaved && !quiet) toast('保存成功')
        return isSaved
      },
    },
    flow: {
      header,
      sendsHeader: () => !isLimited,
      applicant: () => ({
        name: record.in_makeman_name,
        place: `${record.in_office_name} ${record.in_dep_station_name}`,
        date: day(record.applyTime),
      }),
      status: () => '',
      opinion: flow,
      picksAgreement: () => SPYJPickerShow(flow),
      steps: () => steps.filter(isAllowed),
      deeds,
      decides: () => !!approves,
      ideas: () => ideas.value,
      log: () => logged.value,
      chart: () => GetFlowSvgNodeStr(flow),
    },
  }
}

/** For forms whose terminals are chosen among those of the user, who need not be the applicant. */
export async function takeUsersPosts({ record }: { record: Row }) {
  record.stationString = (await getMyInfo())?.stationString ?? record.stationString
}

/** A request form of the first generation. */
export const firstForm = formsOf({ blank: newFirstHeader, keep })
