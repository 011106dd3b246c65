import { isRow, isTrue, rowsOf, type Answer } from '../core/api/answers'
import type { FlowActions } from '../core/async/flowActions'
import { anyAnswer, auth, getMyInfo } from '../core/legacy/server'
import { getSettings, type Settings } from '../core/settings'
import { acceptedRows, isUnconfirmed, type Outcome } from '../core/api/transport'
import { isSameValue } from '../core/utils/values'
import { call, findPage, type Page } from '../pages/pages'
import { alert, toast } from '../platform/dialogs'
import { buttonCodes, GetMyWFList, GetMyWFListYb, type LegacyStepKind } from './legacyQueries'
import type { FlowIdea } from './model'
import { showsStep } from './steps'

/** The workflow part of a legacy request's page model. */
export const newLegacyFlow = (appTID: string) => ({
  /** The flow instance; 0 until the request is sent on for the first time. */
  appID: 0 as string | number,
  appTID,
  /** The instance's current step. */
  appDId: '' as string | number,
  appVersion: '',
  condition: '',
  /** 0 while the request stands at its start, 1 once it is under way. */
  isNewFlag: 0,
  appOId: '' as string | number,
  appIdea: '',
  appTitle: '',
  oaSPYJValue: 'true' as 'true' | 'false',
  oaSPYJValueName: '同意',
})
export type LegacyFlow = ReturnType<typeof newLegacyFlow>

/** A person as the legacy engine represents them. */
interface AcceptUser {
  appFieldType: string | null
  appFieldName: string
  appFieldValue: string
}

export interface StepChoice {
  nextstepid: string | number
  nextstepname: string
  accpuser: AcceptUser[]
}

export interface EndChoice {
  callUsers: AcceptUser[]
  distributeUsers: AcceptUser[]
  tzlr: string
}

/** The legacy engine's error message for a refusal. */
const errorMessageOf = (answer: Answer & { mes?: string }) => answer.mes || '服务器拒绝了此操作'

/** Sends a request forward, back, or to its end. */
const WorkFlowDeal = (
  kind: LegacyStepKind,
  flow: LegacyFlow,
  requestId: string | number,
  {
    nextstepid = '',
    nextstepname,
    accpuser,
    callUsers,
    distributeUsers = [],
    tzlr,
  }: Partial<StepChoice & EndChoice>,
) =>
  auth(
    'WorkFlow/WorkFlowDeal',
    {
      oaSPYJ: flow.oaSPYJValue,
      oaSPID: requestId,
      appOId: flow.appOId,
      appOValue: 0,
      button: {
        appFlag: '2',
        appID: flow.appID,
        appIdea: flow.appIdea,
        appTID: flow.appTID,
        appTitle: flow.appTitle,
        businessData: null,
        buttonId: buttonCodes[kind],
        buttonValue: '',
        callCheckFlag: 0,
        callUsers: {
          stepUser: callUsers ? [{ acceptUserInfo: callUsers, nextStepID: '', nextStepName: null }] : [],
          mes: null,
          success: 1,
        },
        copyFlag: 0,
        distributeUsers,
        isJump: '',
        isNewFlag: flow.isNewFlag,
        isOrder: '',
        maxCount: '',
        mes: null,
        nextStepList: {
          mes: null,
          success: 1,
          wfNextStepList: [
            {
              acceptUserInfo: accpuser ?? null,
              callFlag: 1,
              isMulti: null,
              nextStepID: nextstepid,
              nextStepName: nextstepname ?? null,
              smsFlag: 0,
              transactMode: 0,
              mes: null,
              success: 1,
            },
          ],
        },
        promptContent: tzlr ?? flow.appIdea,
        smsTransactFlag: 0,
        success: 1,
        version: flow.appVersion,
      },
    },
    { accepts: ({ success }) => isTrue(success) },
  )

/** Lists what waits for the user, which includes the records that they saved and never sent on. */
export const listDrafts = () => GetMyWFList('', 200, 0)

/** The keys of the listed drafts of this flow type, the newest first; undefined if there is no list. */
export function draftsIn(outcome: Outcome, { appTID }: LegacyFlow): unknown[] | undefined {
  const rows = outcome.is === 'accepted' ? outcome.answer.executedModel : undefined
  // A server may answer null if there are none.
  if (!Array.isArray(rows) && rows !== null) return
  return rowsOf(rows).flatMap((row) => (row.appTID === appTID && !Number(row.appID) ? [row.appOID] : []))
}

export const myDrafts = async (flow: LegacyFlow) => draftsIn(await listDrafts(), flow)

interface LegacyRequest {
  page: Page
  flow: LegacyFlow
  flowActions: FlowActions
  /** The approval history as the page has loaded it. */
  ideas: readonly FlowIdea[]
}

/** Takes a step of a legacy request, and closes its page if that succeeds. */
export async function takeStep(
  { page, flow, flowActions, ideas }: LegacyRequest,
  kind: LegacyStepKind,
  requestId: string | number,
  choice: Partial<StepChoice & EndChoice>,
) {
  const request = { gonext: kind !== 'back', flow_commit: flow.appIdea }
  // A return leads to all who handled the earlier step, not only to the one who was chosen.
  const people = kind === 'next' ? choice.accpuser?.map(({ appFieldValue }) => appFieldValue) : undefined

  async function isDone() {
    // A draft has no history yet, but once it is sent on, it is among what the user has handled.
    if (!Number(flow.appID)) {
      const outcome = await GetMyWFListYb('', 50, 0)
      if (isUnconfirmed(outcome)) return undefined
      return acceptedRows(outcome).some(
        ({ appTID, appOID }) => appTID === flow.appTID && isSameValue(appOID, flow.appOId),
      )
    }
    const outcome = await fetchDetail(flow)
    // If the server refuses the check, allow a retry and let the server validate it.
    if (outcome.is !== 'accepted') return isUnconfirmed(outcome) ? undefined : false
    // A colleague on the same step may have been quicker, and the next step may be the user's own again.
    const by = (await getMyInfo())?.userChnName
    if (!by) return undefined
    const history = detailOf(outcome.answer as FlowInfo).ideas
    const step = { by, request, people, ends: kind === 'over' }
    return showsStep(history, ideas, step, (idea) => idea.isprocesstxt !== '未办')
  }

  await flowActions.run({
    send: () => WorkFlowDeal(kind, flow, requestId, choice),
    isDone,
    async done() {
      await alert('办理成功！')
      call(findPage('toberead'), 'getdaibanlist', '0')
      page.close()
    },
    failed: async (outcome) => outcome.is === 'refused' && alert(errorMessageOf(outcome.answer)),
  })
}

/** The engine's data for a flow type, or for a running request. */
interface FlowInfo {
  flowVersion?: string | null
  appTitle?: string | null
  condition?: string | null
  /** Why a flow type can't be started. */
  mes?: string
  /** The codes of the buttons that the user may use. */
  appButton?: { buttonId: number }[]
  wfDealtList?: HistoryEntry[]
  httAppDID?: string | number | null
}

interface HistoryEntry {
  appDuserName: string
  appDealTime: string
  appIcontent: string
  appIdeaFlag: string
}

/** A refusal has none of these. */
const infoNames = ['flowVersion', 'appTitle', 'condition', 'appButton', 'wfDealtList']
const isFlowInfo = (answer: unknown) => isRow(answer) && infoNames.some((name) => answer[name])
/** A flow type may have neither a version nor a title. */
const isStartInfo = (answer: unknown) =>
  isRow(answer) && !answer.mes && infoNames.some((name) => name in answer)

function applyFlowInfo(flow: LegacyFlow, { flowVersion, appTitle, condition, httAppDID }: FlowInfo) {
  flow.appDId = httAppDID ?? ''
  flow.appVersion = flowVersion ?? ''
  flow.appTitle = appTitle ?? ''
  flow.condition = condition ?? ''
}

/** Loads the start information of a flow type. On failure, shows the error and returns false. */
export async function InitWF(flow: LegacyFlow): Promise<boolean> {
  const { appTID } = flow
  const outcome = await auth('WorkFlow/getWokFlowStartInfo', { appTID }, { accepts: isStartInfo })
  if (outcome.is === 'accepted') {
    applyFlowInfo(flow, outcome.answer as FlowInfo)
    return true
  }
  const reason = outcome.is === 'refused' && (outcome.answer as FlowInfo).mes
  if (reason) toast(reason)
  // A 401 is handled by the login.
  else if (outcome.is === 'refused' || outcome.status !== 401) await alert('获取流程信息失败！')
  return false
}

const states: Record<string, string> = { '0': '未办', '5': '退回' }

const idea = ({ appDuserName, appDealTime, appIcontent, appIdeaFlag }: HistoryEntry): FlowIdea => ({
  approver_employee_name: appDuserName,
  finishedtime: appDealTime,
  flow_commit: appIcontent,
  isprocesstxt: states[appIdeaFlag] ?? '已办',
  isrollback: Number(states[appIdeaFlag] === '退回'),
  actname: '',
  isagreetxt: '',
})

const fetchDetail = ({ appID }: LegacyFlow) =>
  auth('WorkFlow/GetWFDetailInfoNew', { appID }, { accepts: isFlowInfo })

const detailOf = ({ appButton, wfDealtList }: FlowInfo) => ({
  buttons: rowsOf(appButton).map(({ buttonId }) => Number(buttonId)),
  ideas: rowsOf<HistoryEntry>(wfDealtList).map(idea),
})

/** Loads a running request; undefined on failure. */
export async function GetWFDetailInfo(flow: LegacyFlow) {
  const outcome = await fetchDetail(flow)
  if (outcome.is === 'refused') await alert(errorMessageOf(outcome.answer))
  if (outcome.is !== 'accepted') return
  applyFlowInfo(flow, outcome.answer as FlowInfo)
  flow.isNewFlag = 1
  return detailOf(outcome.answer as FlowInfo)
}

/** Fetches the change log of a record, one line per entry; undefined on failure. */
export async function GetDataLog(
  key: string | number,
  kind: keyof Settings['common']['Buztype'],
): Promise<string[] | undefined> {
  const { [kind]: BuzTypeID } = getSettings().common.Buztype
  const outcome = await auth('UOL/GetBuzDataLog', { BuzMainID: key, BuzTypeID })
  return outcome.is === 'accepted'
    ? rowsOf(outcome.answer).map(({ loggingMsg }) => String(loggingMsg))
    : undefined
}

/** Fetches the flow chart as a data URL. As an image, the server's markup can't run scripts. */
export async function GetFlowSvgNodeStr({ appID, appTID }: LegacyFlow): Promise<string | undefined> {
  const outcome = await auth(
    'WorkFlow/GetFlowSvgNodeStr',
    { App_ID: appID, AppTID: appTID },
    { accepts: anyAnswer },
  )
  if (outcome.is !== 'accepted') return undefined
  // Markup that is made for a page may lack what an image needs, such as its namespace.
  const svg = new DOMParser().parseFromString(String(outcome.answer), 'text/html').querySelector('svg')
  return svg
    ? `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(svg))}`
    : undefined
}
