import { computed, reactive, shallowRef } from 'vue'
import { signedInUser } from '../../../core/api/baseInfo'
import { FlowActions } from '../../../core/async/flowActions'
import { acceptedOrAlert, type ApiClient } from '../../../core/api/apiClient'
import type { UserInfo } from '../../../core/auth/logins'
import { call, stack, type Page } from '../../../pages/pages'
import { alert, toast } from '../../../platform/dialogs'
import { newFlowModel } from '../../../workflow/model'
import { NewOverStep, post } from '../../../workflow/steps'
import { GetWFDetail } from '../../../workflow/wf'
import { isClosedFor, toDoIds } from './exam'

/** The to-do behind a paper: whether it is still open, and the step that hands the paper in. */
export function useHandIn(page: Page, api: ApiClient) {
  const model = reactive(newFlowModel())
  const form = { api, page, model, flowActions: new FlowActions() }
  Object.assign(model.wfmodel, toDoIds(page))

  const user = shallowRef<UserInfo>()
  const isClosed = computed(() =>
    isClosedFor({
      status: model.wfmodel.flow_status_name,
      ideas: model.wfdeallist,
      user: user.value,
    }),
  )

  async function load(): Promise<boolean> {
    const [header, found] = await Promise.all([GetWFDetail(api, model), signedInUser(api)])
    user.value = found
    return (await acceptedOrAlert(header)) && !!found
  }

  /** If the action closed the paper, also closes the form that opened it. */
  async function closingOpener<T>(step: Promise<T>): Promise<T> {
    const result = await step
    if (!stack.includes(page)) call(page.opener, 'callbackclosewindow', '')
    return result
  }

  async function done() {
    toast('办理成功！')
    page.close()
  }

  /** Only the to-do shows that the paper is the user's to hand in. */
  const handIn = (take: () => Promise<unknown>) =>
    model.wfmodel.flow_todolistid ? closingOpener(take()) : alert('请从待办中打开试卷，再交卷')

  page.answers.nextStepCallBack = (text) =>
    handIn(() => {
      const request = { ...JSON.parse(text), isagree: true, flow_commit: '' }
      return post(form, 'wf_flowprocess_url', request, done)
    })
  page.answers.overStepCallBack = (text) => handIn(() => NewOverStep(form, JSON.parse(text)))

  return {
    user,
    isClosed,
    load,
    chooseStep: () =>
      page.open('../workflow/newnextstep', { buzPKID: page.extras.buzPKID, ...toDoIds(page) }),
    /** Whether an unconfirmed action succeeded after all; undefined if that is still unknown. */
    settle: () => closingOpener(form.flowActions.settle()),
  }
}
