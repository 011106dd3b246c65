/*
 * Defines the pages on which a legacy form sends a request on, sends it back or ends it. The
 * choosing pages share one base, differ in how they load steps and approvers, and hand the result
 * to a callback named by the form's convention.
 */
import { during } from '../../platform/dialogs'
import { GetWFStepInfo, GetWorkflowNextApprovers, GetWorkflowNextSteps } from '../legacyQueries'
import { choosing, distributing, type HandlerChoice } from './definition'
import { endsLegacyFlow } from './distribution'

/** Shared by the legacy step pages, whose steps include the people who may handle them. */
const choice = {
  names: { step: 'nextStepName', person: 'appFieldValue' },
  // Nothing is requested: the people came with the step and are wrapped as an accepted answer, so
  // the page can treat them like a server's.
  people: async (_, { acceptUserInfo }) => ({ is: 'accepted', answer: { executedModel: acceptUserInfo } }),
  stepRequired: '请选择流程步骤！',
  required: '请选择审批人！',
  request: (_, { nextStepID, nextStepName }, people) => ({
    nextstepid: nextStepID,
    nextstepname: nextStepName,
    accpuser: people.map(({ appFieldType, appFieldName, appFieldValue }) => ({
      appFieldType,
      appFieldName,
      appFieldValue,
    })),
    ntype: '',
  }),
} satisfies Partial<HandlerChoice>

/** The step pages of the legacy forms. */
export const legacySteps = {
  nextstep: choosing({
    ...choice,
    title: '下一步',
    steps: ({ page }) => GetWFStepInfo('next', page.extras),
    startsWithFirst: true,
    callback: 'nextStepCallBack',
  }),
  nextstepnew: choosing({
    ...choice,
    title: '下一步',
    steps: ({ page }) => GetWorkflowNextSteps(page.extras),
    searches: true,
    // Takes precedence over the shared `people` because it follows the spread. The waiting message
    // appears only for the load without a name, not for searches while the user types.
    people({ page }, { nextStepID }, name) {
      const fetchApprovers = () => GetWorkflowNextApprovers(page.extras, nextStepID, name)
      return name ? fetchApprovers() : during('正在加载审批人，请等待！', fetchApprovers)
    },
    callback: 'nextStepCallBack',
  }),
  backstep: choosing({
    ...choice,
    title: '退回',
    steps: ({ page }) => GetWFStepInfo('back', page.extras),
    callback: 'backStepCallBack',
  }),
  overstep: distributing(endsLegacyFlow),
}
