import { reactive, shallowRef } from 'vue'
import { FlowActions } from '../../core/async/flowActions'
import type { Settings } from '../../core/settings'
import { during } from '../../platform/dialogs'
import {
  legacySteps,
  GetDataLog,
  GetFlowSvgNodeStr,
  GetWFDetailInfo,
  InitWF,
  newLegacyFlow,
} from '../../workflow/legacyFlow'
import { ways } from '../../workflow/legacyQueries'
import type { FlowIdea } from '../../workflow/model'
import { SPYJPickerShow } from '../../workflow/opinion'
import type { FormContext, Flow, Step } from './adapter'

type LegacyStepKind = keyof typeof ways

/** What a request of the first generation says about its way through the workflow. */
export interface LegacyFlowOptions {
  /** The flow type. */
  flow: string
  /** Under which kind the server logs what is done with the record. */
  log: keyof Settings['common']['Buztype']
  /** Whether the page is for those who decide about the request. */
  approves?: boolean
  /** The steps that an approver may take whatever the engine allows. */
  steps?: readonly LegacyStepKind[]
  /** The buttons of an approval page, where it hasn't all three. */
  buttons?: readonly LegacyStepKind[]
  /** The page of the next step, where it isn't the usual. */
  nextPage?: 'nextstepnew'
  /** Whether the handler can't choose between agreeing and disagreeing. */
  hidesAgreement?: boolean
}

/** What the workflow needs to know of the record. */
interface Subject {
  key(): string | number
  /** The id under which the steps travel. */
  requestId(): string | number
  title(): string
  /** Saves the record once the step is chosen, and tells whether the step can go. Such a step prompts with `ntype`. */
  save?(): Promise<boolean>
}

/** The workflow of a first-generation request: its buttons, opinions, log and steps. */
export function useLegacyFlow(
  rules: LegacyFlowOptions,
  { page, beforeSend }: Pick<FormContext, 'page' | 'beforeSend'>,
  subject: Subject,
) {
  const { approves, nextPage = 'nextstep' } = rules
  const { appO_Id = 0, appid = 0, viewflag } = page.extras
  const model = reactive(newLegacyFlow(rules.flow))
  Object.assign(model, { appOId: appO_Id, appID: appid })
  const buttons = shallowRef<readonly number[]>([])
  const ideas = shallowRef<FlowIdea[]>([])
  const logged = shallowRef<string[]>([])
  const flowActions = new FlowActions()

  /** A request that was saved but never sent on has no flow yet. */
  async function readFlow(): Promise<boolean> {
    if (!Number(model.appID)) return InitWF(model)
    const detail = await GetWFDetailInfo(model)
    buttons.value = detail?.buttons ?? []
    ideas.value = detail?.ideas ?? []
    return detail !== undefined
  }

  const { open, dealWith } = legacySteps(page, model, flowActions, ideas)
  const answers = (way: LegacyStepKind) => async (text: string) => {
    if (way === 'next' && !(await beforeSend())) return
    if (subject.save && !(await during('流程处理中...', subject.save))) return
    // An end keeps the title and the record under which the flow runs.
    if (way !== 'over') Object.assign(model, { appTitle: subject.title(), appOId: subject.key() })
    const choice = JSON.parse(text)
    await dealWith(way, subject.requestId(), subject.save ? { tzlr: choice.ntype, ...choice } : choice)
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
        kind: way,
        id: `${way}btn`,
        label,
        carries: rules.hidesAgreement ? 'opinion' : 'agreement',
        run: () => open(stepPage, subject.key()),
      }) satisfies Step,
  )

  function isAllowed({ kind: way }: { kind: LegacyStepKind }) {
    if (!approves) return way === 'next'
    return (
      rules.steps?.includes(way) ??
      (!!viewflag && buttons.value.includes(ways[way]) && (rules.buttons?.includes(way) ?? true))
    )
  }

  const flow: Omit<Flow, 'header' | 'sendsHeader' | 'applicant'> = {
    status: () => '',
    opinion: model,
    picksAgreement: () => SPYJPickerShow(model),
    steps: () => steps.filter(isAllowed),
    flowActions,
    decides: () => !!approves,
    ideas: () => ideas.value,
    log: () => logged.value,
    chart: () => GetFlowSvgNodeStr(model),
  }
  const readLog = async (key = subject.key()) => (logged.value = await GetDataLog(key, rules.log))
  return { flow, model, readFlow, readLog }
}
