import { useResource } from '../../core/async/resource'
import { openStep } from '../../core/navigation/stepOpeners'
import { textarea, lookup, display, text } from '../../fields'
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
import { getflowbtns, GetFlowSvg } from '../../workflow/wf'
import type { FormContext, Flow, Step, StepKind } from './adapter'

/** The buttons of an applicant's page: all but 结束 and 退回, which are for approvers. */
export const applicantButtons: readonly StepKind[] = ['next', 'Dis', 'term', 'Del']

/** What a request of the second generation says about its way through the workflow. */
export interface FlowOptions {
  /** The buttons of the page, where it hasn't all the usual ones. Whoever may withdraw can do so on every page that has any. */
  buttons?: readonly StepKind[]
  /** Whether the request can be countersigned, and where it goes when the last signer disagrees. */
  countersign?: Countersign
  /** How the request is deleted; by default after a question. */
  onDelete?: typeof GoDelete
  /** The steps that don't carry the opinion. */
  withoutOpinion?: readonly ('next' | 'back')[]
  /** Whether 分发 opens the page that only distributes; it is then offered from the submission on. By default it opens that of the next step. */
  distributes?: 'only'
  /** Whether the flow has no fixed route, so that each handler names the next. */
  free?: boolean
  /** A next step without a page: to the applicant, or to nobody. Other buttons show only where `buttons` names them. */
  next?: { to: 'applicant' | 'nobody'; label: string }
}

const header = {
  flow_title: textarea('标题'),
  flow_archname: lookup('档案室', 'GetDN', {
    control: 'dnpicker',
    toValues: ({ value }) => ({ flow_archno: value }),
  }),
  flow_spman: text('主送'),
  flow_fileno: display('编号'),
}

export function useFlow(
  rules: FlowOptions,
  form: FlowForm,
  { record, beforeSend, afterSend }: FormContext<Header>,
): Flow {
  const {
    next,
    free,
    buttons = next ? [] : ['next', 'over', 'back', 'Dis', 'term', 'Del'],
    countersign: signing,
    withoutOpinion = [],
    distributes = free && 'only',
  } = rules
  const { api, page, model, flowActions } = form
  const { wfmodel } = model

  const where = () => {
    const { flow_instanceid, flow_bookmark, flow_todolistid } = wfmodel
    return { flow_instanceid, flow_bookmark, flow_todolistid }
  }
  const opinion = (way?: 'next' | 'back') =>
    way && withoutOpinion.includes(way) ? {} : { mcomment: wfmodel.appIdea, magree: wfmodel.oaSPYJValue }
  const isOver = () => hasEnded(wfmodel.flow_status_name)

  const opens = (opener: Parameters<typeof openStep>[1], besides = {}) =>
    openStep(page, opener, {
      ...where(),
      buzPKID: record.buzPKID,
      flow_versionid: wfmodel.flow_versionid,
      ...besides,
    })
  const opensNext = (button: '下一步' | '结束' | '分发', besides = {}) =>
    opens('opennextstep', { ...besides, button, ended: isOver() })
  const goesOn = () => (free ? opens('openfreenextstep', opinion()) : opensNext('下一步', opinion('next')))
  const goesBack = () => opens(free ? 'openfreebackstep' : 'openbackstep', opinion('back'))
  const ends = () => (free ? opens('openfreeendstep') : opensNext('结束'))

  let isLastSigner = false
  const signs = (agrees: boolean) => () =>
    signing &&
    countersign(form, signing, agrees, () => {
      isLastSigner = true
      return agrees || signing !== 'back' ? goesOn() : goesBack()
    })
  const sendOn = (request: StepRequest) =>
    isLastSigner && signing === 'approvers' ? NewhqGoNext(form, request) : NewGoNext(form, request, afterSend)

  const all: [StepKind, string, string, ButtonFlag, () => unknown][] = [
    ['HqYes', 'HqYesbtn', '同意会签', 'btn_showHqYes', signs(true)],
    ['HqNo', 'HqNobtn', '不同意会签', 'btn_showHqNo', signs(false)],
    ['next', 'nextbtn', '下一步', 'btn_showNext', goesOn],
    ['over', free ? 'freeOver' : 'overbtn', '结束', 'btn_showOver', ends],
    ['back', 'backbtn', '退回', 'btn_showBack', goesBack],
    [
      'this',
      'gothis',
      '撤回',
      'btn_showthis',
      () => openStep(page, 'opengothisback', { ...where(), ...opinion() }),
    ],
    ['Dis', 'Disbtn', '分发', 'btn_showDis', () => (distributes ? opens('openonlyff') : opensNext('分发'))],
    ['term', 'termbtn', '强制结束', 'btn_showTem', () => GoTerm(form)],
    ['Del', 'Delbtn', '删除', 'btn_showDel', () => (rules.onDelete ?? GoDelete)(form)],
  ]
  const offered = new Set<StepKind>(buttons)
  if (!free && !next && buttons.length) offered.add('this')
  if (signing) offered.add('HqYes').add('HqNo')
  /** The page of the next step offers the end where none is left, which serves forms without a button for it. */
  const endsByNext = () => model.btn_showOver && !offered.has('over')

  function carries(way: StepKind): Step['carries'] {
    if (way === 'HqYes' || way === 'HqNo' || way === 'this') return 'opinion'
    if (way !== 'Del' && way !== 'Dis' && !withoutOpinion.includes(way as 'next')) return 'agreement'
  }

  const distributesAnyway = () => rules.distributes && ['审批中', '结束'].includes(wfmodel.flow_status_name)

  function chosenSteps(): Step[] {
    return all.flatMap(([way, id, label, flag, run]) =>
      offered.has(way) &&
      (model[flag] || (way === 'next' && endsByNext()) || (way === 'Dis' && distributesAnyway()))
        ? { kind: way, id, label, run, carries: carries(way) }
        : [],
    )
  }

  function onlyStep({ to, label }: NonNullable<FlowOptions['next']>): Step[] {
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
      ? [{ kind: 'next', id: 'nextbtn', label, run: () => NewGoNext(form, request(), afterSend) }]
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
    header,
    sendsHeader: () => !wfmodel.flow_instanceid,
    applicant: () => applicantOf(record),
    status: () => wfmodel.flow_status_name,
    opinion: wfmodel,
    picksAgreement: () => SPYJPickerShow(wfmodel, { takesAtOnce: true }),
    steps: () => [...(next ? onlyStep(next) : []), ...chosenSteps()],
    buttons: offered.size ? useResource(() => getflowbtns(api, model, free)) : undefined,
    flowActions,
    decides: () => model.btn_showBack || model.btn_showHqYes,
    ideas: () => model.wfdeallist,
    chart: () => GetFlowSvg(api, model),
  }
}
