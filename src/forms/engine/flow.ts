import { ref } from 'vue'
import type { Row } from '../../core/api/answers'
import { ignoreLost } from '../../core/api/networkErrors'
import { acceptedRow } from '../../core/api/transport'
import { useResource } from '../../core/async/resource'
import { openStep } from '../../core/navigation/stepOpeners'
import { isSameValue } from '../../core/utils/values'
import { lookup, display, text } from '../../fields'
import { without } from '../../fields/field'
import { countersign, type Countersign } from '../../workflow/countersign'
import { applicantOf, deleted, hasEnded, type ButtonFlag, type Header } from '../../workflow/model'
import { SPYJPickerShow } from '../../workflow/opinion'
import {
  FreeGoNext,
  FreeOverStep,
  GoDelete,
  GoTerm,
  NewGoBack,
  NewGoNext,
  NewhqGoNext,
  NewOverStep,
  type FlowForm,
  type StepRequest,
} from '../../workflow/steps'
import { getflowbtns, GetFlowSvg, readStatus } from '../../workflow/wf'
import type { FormContext, Flow, Step, StepKind } from './adapter'

/** The buttons of an applicant's page: all but 结束 and 退回, which are for approvers. */
export const applicantButtons: readonly StepKind[] = ['next', 'Dis', 'term', 'Del']

/** The workflow options of a second-generation request. */
export interface FlowOptions {
  /**
   * The steps that the page offers, if the server allows them. Defaults to `next`, `over`, `back`, `Dis`,
   * `term` and `Del`. Withdrawing is added to any non-empty list, except with `free` or `next`.
   */
  buttons?: readonly StepKind[]
  /** Enables countersigning, and sets where the request goes if the last signer disagrees. */
  countersign?: Countersign
  /** Deletes the request. The default, `GoDelete`, asks for confirmation first. */
  onDelete?: typeof GoDelete
  /** Makes 分发 open the distribute-only page instead of the next-step page, and offers it from submission on. */
  distributes?: 'only'
  /** The flow has no fixed route: each handler chooses the next one. */
  free?: boolean
  /**
   * Sends the request on without the next-step page, to the applicant or to nobody. `buttons` then defaults
   * to none.
   */
  next?: { to: 'applicant' | 'nobody'; label: string }
}

const header = {
  flow_title: text('标题'),
  flow_archname: lookup('档案室', 'GetDN', {
    control: 'dnpicker',
    toValues: ({ value }) => ({ flow_archno: value }),
  }),
  flow_spman: text('主送'),
  flow_fileno: display('编号'),
}

/** The header checks of most requests: archive room and title are required. */
export const headerChecks = [
  ['flow_archno', '请选择档案室!'],
  ['flow_title', '请填写请示标题!'],
] as const

function carries(kind: StepKind): Step['carries'] {
  if (kind === 'HqYes' || kind === 'HqNo' || kind === 'this') return 'opinion'
  if (kind !== 'Del' && kind !== 'Dis') return 'agreement'
}

/** The workflow of a second-generation request: its steps and the callbacks of their pages. */
export function useFlow(
  options: FlowOptions & { omit?: readonly string[] },
  form: FlowForm,
  { record, beforeSend, afterNext }: FormContext<Header>,
): Flow {
  const {
    next,
    free,
    buttons = next ? [] : ['next', 'over', 'back', 'Dis', 'term', 'Del'],
    countersign: signing,
    distributes = free && 'only',
  } = options
  const { api, page, model, flowActions } = form
  const { wfmodel } = model

  const position = () => {
    const { flow_instanceid, flow_bookmark, flow_todolistid } = wfmodel
    return { flow_instanceid, flow_bookmark, flow_todolistid }
  }
  const opinion = () => ({ mcomment: wfmodel.appIdea, magree: wfmodel.oaSPYJValue })
  const isOver = () => hasEnded(wfmodel.flow_status_name)

  /** The signed-in user. Only asked for if no step is allowed, to tell the applicant from a reader. */
  const user = ref<Row>()
  /** Only who is known to be one: while the steps, the user or the applicant are unknown, nobody is shut out. */
  const isReader = () =>
    !!user.value &&
    !!record.employeeID &&
    !isSameValue(user.value.employeeID, record.employeeID) &&
    !isHandler()
  const isHandler = () =>
    model.btn_showNext ||
    model.btn_showOver ||
    model.btn_showBack ||
    model.btn_showHqYes ||
    model.btn_showHqNo ||
    // A page that asks for no steps has nothing else to go by.
    (!offered.size && !!wfmodel.flow_todolistid)

  /** Fetches the steps that the server allows. */
  async function readRights() {
    const codes = offered.size ? await getflowbtns(api, model, free) : []
    if (codes && page.extras.flow_instanceid && !isHandler())
      user.value ??= acceptedRow(await ignoreLost(() => api.newauth('getuserinfo_url')))
    return codes
  }

  const open = (opener: Parameters<typeof openStep>[1], extra = {}) =>
    openStep(page, opener, {
      ...position(),
      buzPKID: record.buzPKID,
      flow_versionid: wfmodel.flow_versionid,
      ...extra,
    })
  const openNext = (button: '下一步' | '结束' | '分发', extra = {}) =>
    open('opennextstep', { ...extra, button, ended: isOver() })
  const goNext = () => (free ? open('openfreenextstep', opinion()) : openNext('下一步', opinion()))
  const goBack = () => open(free ? 'openfreebackstep' : 'openbackstep', opinion())
  const end = () => (free ? open('openfreeendstep') : openNext('结束'))

  let isLastSigner = false
  const sign = (agrees: boolean) => () =>
    signing &&
    countersign(form, signing, agrees, () => {
      isLastSigner = true
      return agrees || signing !== 'back' ? goNext() : goBack()
    })
  const sendOn = (request: StepRequest) =>
    isLastSigner && signing === 'approvers' ? NewhqGoNext(form, request) : NewGoNext(form, request, afterNext)

  const all: [StepKind, string, string, ButtonFlag, () => unknown][] = [
    ['HqYes', 'HqYesbtn', '同意会签', 'btn_showHqYes', sign(true)],
    ['HqNo', 'HqNobtn', '不同意会签', 'btn_showHqNo', sign(false)],
    ['next', 'nextbtn', '下一步', 'btn_showNext', goNext],
    ['over', free ? 'freeOver' : 'overbtn', '结束', 'btn_showOver', end],
    ['back', 'backbtn', '退回', 'btn_showBack', goBack],
    [
      'this',
      'gothis',
      '撤回',
      'btn_showthis',
      () => openStep(page, 'opengothisback', { ...position(), ...opinion() }),
    ],
    ['Dis', 'Disbtn', '分发', 'btn_showDis', () => (distributes ? open('openonlyff') : openNext('分发'))],
    ['term', 'termbtn', '强制结束', 'btn_showTem', () => GoTerm(form)],
    ['Del', 'Delbtn', '删除', 'btn_showDel', () => (options.onDelete ?? GoDelete)(form)],
  ]
  const offered = new Set<StepKind>(buttons)
  if (!free && !next && buttons.length) offered.add('this')
  if (signing) offered.add('HqYes').add('HqNo')
  /** Forms without an "end" button end through the next-step page, which offers that when no step is left. */
  const endsByNext = () => model.btn_showOver && !offered.has('over')

  const distributesAnyway = () => options.distributes && ['审批中', '结束'].includes(wfmodel.flow_status_name)

  /** On the next-step page, 分发 sends an open request on. So it saves as 下一步 does, but needs no more than that. */
  const effectOf = (kind: StepKind) => (kind === 'Dis' && !distributes && !isOver() ? 'next' : kind)

  function allowedSteps(): Step[] {
    return all.flatMap(([kind, id, label, flag, run]) =>
      offered.has(kind) &&
      (model[flag] || (kind === 'next' && endsByNext()) || (kind === 'Dis' && distributesAnyway()))
        ? {
            kind: effectOf(kind),
            id,
            label,
            run,
            carries: carries(kind),
            isUnguarded: effectOf(kind) !== kind,
          }
        : [],
    )
  }

  function directStep({ to, label }: NonNullable<FlowOptions['next']>): Step[] {
    const applicant = { approver_employee_id: record.employeeID, approver_employee_name: record.employeeName }
    const request = () => ({
      CurrentToDoListID: wfmodel.flow_todolistid,
      instanceid: wfmodel.flow_instanceid,
      bookmarkname: wfmodel.flow_bookmark,
      flow_commit: '',
      isagree: true,
      gonext: true,
      ...(to === 'applicant' && { NextApprovers: [applicant] }),
    })
    const isOpen = wfmodel.flow_instanceid && !isOver() && wfmodel.flow_status_name !== deleted
    return isOpen
      ? [
          {
            kind: 'next',
            id: 'nextbtn',
            label,
            isImmediate: true,
            run: () => NewGoNext(form, request(), afterNext),
          },
        ]
      : []
  }

  Object.assign(page.answers, {
    nextStepCallBack: async (text: string) => (await beforeSend()) && sendOn(JSON.parse(text)),
    backStepCallBack: (text: string) => NewGoBack(form, JSON.parse(text)),
    overStepCallBack: (text: string) => NewOverStep(form, JSON.parse(text)),
    freenextstepcallback: (text: string) => FreeGoNext(form, JSON.parse(text)),
    freeoverStepCallBack: (text: string) => FreeOverStep(form, JSON.parse(text)),
  })

  return {
    header: without(header, options.omit),
    sendsHeader: () => !wfmodel.flow_instanceid,
    applicant: () => applicantOf(record),
    status: () => wfmodel.flow_status_name,
    opinion: wfmodel,
    picksAgreement: () => SPYJPickerShow(wfmodel, { appliesOnOpen: true }),
    steps: () => [...(next && !isReader() ? directStep(next) : []), ...allowedSteps()],
    buttons: offered.size || next ? useResource(readRights) : undefined,
    readStatus: () => readStatus(api, model),
    flowActions,
    isToDo: () => !!wfmodel.flow_todolistid,
    decides: () => model.btn_showBack || model.btn_showHqYes,
    isReader,
    waitsForUser: () =>
      !!user.value &&
      model.wfdeallist.some(
        (idea) => !idea.finishedtime && idea.approver_employee_name === user.value?.employeeName,
      ),
    ideas: () => model.wfdeallist,
    chart: () => GetFlowSvg(api, model),
  }
}
