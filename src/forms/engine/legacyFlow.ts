import { reactive, shallowRef } from 'vue'
import { ignoreLost } from '../../core/api/networkErrors'
import { FlowActions } from '../../core/async/flowActions'
import { useResource } from '../../core/async/resource'
import type { Settings } from '../../core/settings'
import { during } from '../../platform/dialogs'
import {
  GetDataLog,
  GetFlowSvgNodeStr,
  GetWFDetailInfo,
  InitWF,
  newLegacyFlow,
  takeStep,
} from '../../workflow/legacyWf'
import { buttonCodes, type LegacyStepKind } from '../../workflow/legacyQueries'
import type { FlowIdea } from '../../workflow/model'
import { SPYJPickerShow } from '../../workflow/opinion'
import { saveBeforeStep } from '../../workflow/steps'
import type { FormContext, Flow, Step } from './adapter'

/** The workflow options of a legacy request. */
export interface LegacyFlowOptions {
  /** The flow type. */
  flow: string
  /** The business type under which the server keeps the record's audit log. */
  log: keyof Settings['common']['Buztype']
  /** Whether this is an approver's page. Other pages offer only the `next` step. */
  approves?: boolean
  /** Offer exactly these steps, whatever the server allows, and also to readers. */
  steps?: readonly LegacyStepKind[]
  /** Limits which of the steps that the server allows are offered to an approver. Defaults to all three. */
  buttons?: readonly LegacyStepKind[]
  /** An alternative next-step page. Defaults to `nextstep`. */
  nextPage?: 'nextstepnew'
  /** Hides the agree/disagree field. */
  hidesAgreement?: boolean
}

/** What the workflow needs to know of the record. */
interface Subject {
  key(): string | number
  /** The request id that is sent with each step. */
  requestId(): string | number
  /** Empty while it has unsaved changes. */
  title(): string
  /**
   * Saves the record once a step is chosen; returns whether to go ahead. The step's `tzlr` then defaults to
   * `ntype`.
   */
  save?(): Promise<boolean>
}

/** The workflow of a legacy request: its buttons, opinions, log and steps. */
export function useLegacyFlow(
  options: LegacyFlowOptions,
  { page, beforeSend }: Pick<FormContext, 'page' | 'beforeSend'>,
  subject: Subject,
) {
  const { approves, nextPage = 'nextstep' } = options
  const { appO_Id = 0, appid = 0, viewflag } = page.extras
  const model = reactive(newLegacyFlow(options.flow))
  Object.assign(model, { appOId: appO_Id, appID: appid })
  const buttons = shallowRef<readonly number[]>([])
  const ideas = shallowRef<FlowIdea[]>([])
  const flowActions = new FlowActions()
  let loggedKey: string | number | undefined
  const log = useResource(() => GetDataLog(loggedKey ?? subject.key(), options.log))
  // A new record has no log yet.
  if (!Number(appO_Id)) log.state.value = 'loaded'
  /** Whether the request was opened to be read. */
  const isReader = viewflag === false

  /** Whether the start information is missing. A new request can be saved without it, but not sent on. */
  let lacksStart = false

  /** A request that was saved but never sent on has no flow yet. */
  async function readFlow(): Promise<boolean> {
    if (!Number(model.appID)) {
      lacksStart = !(await InitWF(model))
      return true
    }
    const detail = await GetWFDetailInfo(model)
    buttons.value = detail?.buttons ?? []
    ideas.value = detail?.ideas ?? []
    return detail !== undefined
  }

  const callbackFor = (kind: LegacyStepKind) => async (text: string) => {
    if ((kind === 'next' && !(await beforeSend())) || !(await saveBeforeStep(page))) return
    if (subject.save && !(await during('流程处理中...', subject.save))) return
    // Ending the flow leaves its title and record id unchanged. Before a return the user may give up a new title.
    const appTitle = subject.title() || (kind === 'back' ? model.appTitle : '')
    if (kind !== 'over') Object.assign(model, { appTitle, appOId: subject.key() })
    const choice = JSON.parse(text)
    const request = { page, flow: model, flowActions, ideas: ideas.value }
    await takeStep(
      request,
      kind,
      subject.requestId(),
      subject.save ? { tzlr: choice.ntype, ...choice } : choice,
    )
  }
  Object.assign(page.answers, {
    nextStepCallBack: callbackFor('next'),
    backStepCallBack: callbackFor('back'),
    overStepCallBack: callbackFor('over'),
  })

  const steps = (
    [
      ['next', '转下一步', nextPage],
      ['over', '结束', 'overstep'],
      ['back', '退回', 'backstep'],
    ] as const
  ).map(
    ([kind, label, stepPage]) =>
      ({
        kind,
        id: `${kind}btn`,
        label,
        carries: options.hidesAgreement ? 'opinion' : 'agreement',
        async run() {
          if (lacksStart) await during('', readFlow)
          if (lacksStart) return
          const { appID, appTID, appVersion, condition, isNewFlag } = model
          page.open(`../workflow/${stepPage}`, { appID, appTID, appVersion, condition, isNewFlag })
        },
      }) satisfies Step,
  )

  function isAllowed({ kind }: { kind: LegacyStepKind }) {
    if (options.steps) return options.steps.includes(kind)
    if (!approves) return kind === 'next' && !isReader
    return (
      !!viewflag && buttons.value.includes(buttonCodes[kind]) && (options.buttons?.includes(kind) ?? true)
    )
  }

  const flow: Omit<Flow, 'header' | 'sendsHeader' | 'applicant'> = {
    status: () => '',
    opinion: model,
    picksAgreement: () => SPYJPickerShow(model),
    steps: () => steps.filter(isAllowed),
    flowActions,
    decides: () => !!approves,
    isReader: () => isReader,
    ideas: () => ideas.value,
    log,
    chart: () => GetFlowSvgNodeStr(model),
  }
  function readLog(key = subject.key()) {
    loggedKey = key
    return ignoreLost(log.load)
  }
  return { flow, model, readFlow, readLog }
}
