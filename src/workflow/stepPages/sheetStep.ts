/*
 * Holds the state of the page on which a grid sheet is sent on, sent back, countersigned or
 * otherwise processed. The button clicked selects an entry of `sheetSteps`, which decides what to
 * load, what to require and what to send. `prepare` loads the steps and, through the first of
 * them, the approvers; `submit` checks, confirms, saves the sheet, loads the history and only then
 * sends the step. A last countersigner stays on the page, which turns into a choice of the next or
 * the previous step.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { rowOf, rowsOf, type Row } from '../../core/api/answers'
import { FlowActions } from '../../core/async/flowActions'
import { acceptedOrAlert } from '../../core/api/apiClient'
import { exclusive } from '../../core/async/concurrency'
import { xPost } from '../../core/sheets/access'
import { sheetApi as api } from '../../core/sheets/sheetApi'
import type { Outcome } from '../../core/api/transport'
import { findPage, usePage } from '../../pages/pages'
import { alert, confirm, during, toast } from '../../platform/dialogs'
import { alertRefusal, useRows } from '../../ui/asyncRows'
import { newFlowModel } from '../model'
import { decide, isOwnOpinion } from '../opinion'
import { saveBeforeStep, stepCheck } from '../steps'
import { GetWFDetail } from '../wf'
import { sheetSteps, type StepName } from './sheetSteps'

/**
 * Turns the text 'null' into an empty string, like a real null or undefined. Other values, 0
 * included, pass unchanged.
 */
const orEmpty = (value: unknown) => (value === 'null' ? '' : (value ?? ''))

const isLastSigner = (outcome?: Outcome) =>
  outcome?.is === 'accepted' &&
  outcome.answer.executedModel === true &&
  outcome.answer.executedAddion === '最后会签'

/** The state and actions of a grid sheet's step page. */
export function useSheetStep() {
  const page = usePage()
  const { ins, bk, tid, ckn, openfrom } = page.extras
  const sheet = page.opener ?? findPage(String(openfrom))
  const place = { instanceid: ins, bookmarkname: orEmpty(bk), CurrentToDoListID: orEmpty(tid) }
  const model = reactive(newFlowModel())
  // `Object.assign` returns its target, so `opinion` is the model's own reactive `wfmodel` and not
  // a copy. What is entered here is also what the checks on `model` see.
  const opinion = Object.assign(model.wfmodel, { flow_instanceid: ins })
  const flowActions = new FlowActions()

  const flowbuttonclickname = ref(
    Object.keys(sheetSteps).includes(String(ckn)) ? (ckn as StepName) : '转下一步',
  )
  /** Whether the flow has no further step, so that to send it on is to end it. */
  const isAtEnd = ref(false)
  // 结束 is only derived: the clicked name stays 转下一步, so `prepare` can reset `isAtEnd` and ask for
  // the steps again.
  const stepName = computed(() => {
    const name = flowbuttonclickname.value
    return name === '转下一步' && isAtEnd.value ? '结束' : name
  })
  const action = computed(() => sheetSteps[stepName.value])
  /** Whether the user was the last countersigner, who also chooses where the sheet goes. */
  const followsCountersign = ref(false)

  // The steps are either under `nextStepList` or the answer is itself the list.
  const steps = useRows(xPost, alertRefusal, (answer) => rowsOf(rowOf(answer)?.nextStepList ?? answer))
  const approvers = useRows(xPost, alertRefusal)
  const step = shallowRef<Row>({})
  /** Positions in the list of approvers. */
  const chosen = ref<readonly number[]>([])

  async function GetNextApproversGroupByDept(next = step.value) {
    step.value = next
    // Positions refer to the list about to be replaced, so they are cleared before anything is
    // loaded. If loading fails, nobody is chosen.
    chosen.value = []
    if (!action.value.approvers) return
    const { act_id, acttype, act_instanceid } = next
    if (!act_id || !acttype) return alert(act_id ? '无法获取步骤类型' : '无法获取步骤ID')
    const isNext = action.value.approvers === 'next'
    const outcome = await during('正在加载审批人...', () =>
      isNext
        ? approvers.load('wf_getnextapprovers_s2_url', { act_id, instanceid: ins, ShowAsList: true })
        : approvers.load('wf_getprvapprovers_s2_url', { act_instanceid }),
    )
    if (outcome?.is !== 'accepted') return
    // An earlier step's approvers are fixed. The only approver of the only next step is preselected.
    const rows = approvers.rows.value
    // With one next step and one approver the result is [0]. With two next steps the same single
    // approver gives [], unless the server marked the row as selected. For an earlier step every
    // row is chosen.
    const isOnly = rows.length === 1 && steps.rows.value.length === 1
    chosen.value = rows.flatMap(({ selected }, index) => (!isNext || selected || isOnly ? index : []))
  }

  /** The approval history is needed to detect a step whose response was lost. */
  let hasHistory = false
  // A success is remembered and not fetched again; after a failure the next call tries once more.
  const loadHistory = async () => (hasHistory ||= await acceptedOrAlert(await GetWFDetail(api, model)))

  async function prepare() {
    // Has to come before `action` is read: while `isAtEnd` is true, the action would be that of 结束
    // instead of 转下一步.
    isAtEnd.value = false
    const { steps: stepsRequest, agrees } = action.value
    // `agrees` can be false, which is a decision too, so only undefined means that the action
    // involves no opinion.
    if (agrees !== undefined) decide(Object.assign(opinion, { appIdea: '同意' }), agrees)
    if (!stepsRequest) return
    if (flowbuttonclickname.value === '撤回' && !place.bookmarkname) return alert('请传入flow_bookmark')
    const outcome = await steps.load(...stepsRequest(place))
    if (outcome?.is !== 'accepted') return
    isAtEnd.value = rowOf(outcome.answer)?.flowIsFinished === true
    // A finished flow takes no step even if the answer lists some.
    const [first] = isAtEnd.value ? [] : steps.rows.value
    if (first) await GetNextApproversGroupByDept(first)
  }

  // Actions that load no steps are ready at once; the others wait for a step or for the news that
  // the flow ends here.
  const isReady = computed(() => !action.value.steps || isAtEnd.value || steps.rows.value.length > 0)

  function BuzGoBack() {
    toast('流程办理成功,请下拉刷新')
    page.close()
  }

  async function flowprocess() {
    // Read once, before sending: the `done` handler changes the clicked name, after which `action`
    // describes another step.
    const { request, ends, agrees } = action.value
    const [url, body] = request(place, {
      step: step.value,
      approvers: approvers.rows.value.filter((_, index) => chosen.value.includes(index)),
      isagree: opinion.oaSPYJValue === 'true',
      flow_commit: opinion.appIdea.trim() ? opinion.appIdea : opinion.oaSPYJValueName,
    })
    // Kept outside `run` because `done` has to look at the answer to the step just sent.
    let outcome: Outcome | undefined
    await flowActions.run({
      send: async () => (outcome = await xPost(url, body)),
      isDone: stepCheck({ api, model }, body, ends),
      failed: acceptedOrAlert,
      async done() {
        // Close the sheet only now, so that a failed step leaves it as it was.
        sheet?.close()
        // Everyone but a last countersigner is finished here. That one goes on to 转下一步 after
        // agreeing, or to 退回 after disagreeing.
        if (agrees === undefined || !isLastSigner(outcome)) return BuzGoBack()
        followsCountersign.value = true
        flowbuttonclickname.value = agrees ? '转下一步' : '退回'
        // The step just sent makes the loaded history out of date, so the next submission has to
        // load it again.
        hasHistory = false
        await prepare()
      },
    })
  }

  const submit = exclusive(async () => {
    // Only false lets a new step be sent. Undefined means that the fate of an earlier one is still
    // unknown, and sending again could perform it twice.
    if ((await flowActions.settle()) !== false) return
    const { approvers, reason } = action.value
    if (approvers && !chosen.value.length) return alert('请选择审批人')
    if (reason?.required && !opinion.appIdea.trim()) return alert(reason.required)
    if (!(await confirm('您确定执行此操作吗?', '是', '否', '提示'))) return
    // The sheet is saved after the user confirms and before the step is sent; if saving fails, the
    // flow does not move.
    if (!(await saveBeforeStep(sheet))) return
    if (await during('流程处理中...', loadHistory)) await flowprocess()
  })

  // Asks before leaving if it is unknown whether a step went through, or if an opinion of the
  // user's own would be lost. When nothing was done and there is no such opinion, it returns true
  // without a question.
  page.beforeBack(async () => {
    const wasDone = await flowActions.settle()
    if (wasDone === undefined) return confirm('还不知道是否已经办理成功，仍要离开吗？')
    return (
      !wasDone &&
      (!isOwnOpinion(opinion) || confirm('填写的意见还没有提交，确定放弃吗？', '放弃', '继续填写'))
    )
  })
  // Not awaited: the state is returned at once and fills in as the steps and approvers arrive.
  void prepare()

  return {
    page,
    api,
    stepName,
    action,
    followsCountersign,
    opinion,
    steps,
    step,
    approvers,
    chosen,
    isAtEnd,
    isReady,
    prepare,
    takeStep: GetNextApproversGroupByDept,
    submit,
  }
}
