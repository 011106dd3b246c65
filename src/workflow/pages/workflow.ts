/*
 * Describes the step pages as data: where each gets its steps and people, and how the user's
 * choice becomes a request body. A chosen step's row goes to both `people` and `request`, so the
 * fields read there must be in the rows that `steps` returns. Bodies shared by several pages come
 * from `back` and `free`. `legacySteps` is spread first, so an entry here would replace one of the
 * same name.
 */
import { during } from '../../platform/dialogs'
import type { Row } from '../../core/api/answers'
import type { StepPageExtras } from '../../core/navigation/stepOpeners'
import { choosing, distributing, stepPages, type HandlerChoice } from '../stepPages/definition'
import { distributesOnly, endsFlow } from '../stepPages/distribution'
import { legacySteps } from '../stepPages/legacySteps'
import PostSearchPage from '../stepPages/PostSearchPage.vue'

/**
 * Shared by the pages that return to an earlier step. A handler is chosen, but the engine derives it from the
 * step.
 */
const returnStep = {
  noSteps: '当前没有可以退回的步骤',
  // Asks by the step's instance, whereas the next step's people are found by `act_id` within the
  // flow instance.
  people: ({ api }, { act_instanceid }) => api.newauth('wf_getprvapprovers_url', { act_instanceid }),
  callback: 'backStepCallBack',
} satisfies Partial<HandlerChoice>

/**
 * The part that return and withdrawal have in common. It names the target step but no handler, and
 * leaves the user's comment to the caller, since the two send it under different names.
 */
const back = (form: StepPageExtras, step: Row) => ({
  instanceid: form.flow_instanceid,
  CurrentToDoListID: form.flow_todolistid,
  RollbackActID: step.act_id,
  RollbackAct_InstanceID: step.act_instanceid,
  bookmarkname: form.flow_bookmark,
  gonext: false,
})

/** A step of a free flow (one without a fixed route) goes to a post. */
const free = (form: StepPageExtras, gonext: boolean, post: Row) => ({
  instanceid: form.flow_instanceid,
  NextApprovers: [post],
  flow_commit: form.mcomment,
  isagree: form.magree,
  gonext,
  CurrentToDoListID: form.flow_todolistid || undefined,
})

/** The pages on which a form's user chooses what happens with a request. */
export default stepPages({
  ...legacySteps,
  newnextstep: choosing({
    title: '下一步',
    steps: ({ api, form }) =>
      api.newauth('wf_flownextacts_url', {
        instanceid: form.flow_instanceid,
        FlowToDoListID: form.flow_todolistid,
      }),
    people: ({ api, form }, { act_id }) =>
      during('请求中...', () =>
        api.newauth('wf_getnextapprovers_url', { instanceid: form.flow_instanceid, act_id }),
      ),
    multipleFor: ['多人会签', '多人或签'],
    maxListed: 100,
    required: '请选择办理人！',
    callback: 'nextStepCallBack',
    // Of each chosen person only the id and name are sent, not the whole row. An empty to-do id
    // becomes undefined rather than being sent as an empty value.
    request: (form, { act_id }, people) => ({
      instanceid: form.flow_instanceid,
      bookmarkname: form.flow_bookmark,
      CurrentToDoListID: form.flow_todolistid || undefined,
      gonext: true,
      NextApprovers: people.map(({ approver_employee_id, approver_employee_name }) => ({
        approver_employee_id,
        approver_employee_name,
      })),
      JumpStepAct_ID: act_id,
      flow_commit: form.mcomment,
      isagree: form.magree,
    }),
    end: endsFlow('overStepCallBack'),
  }),
  onlyforff: distributing(distributesOnly),
  newbackstep: choosing({
    ...returnStep,
    title: '退回',
    steps: ({ api, form }) =>
      api.newauth('wf_flowprvacts_url', {
        instanceid: form.flow_instanceid,
        FlowToDoListID: form.flow_todolistid,
      }),
    required: '请选择退回办理人',
    request: (form, step) => ({ ...back(form, step), flow_commit: form.mcomment, isagree: form.magree }),
  }),
  gothisback: choosing({
    ...returnStep,
    title: '撤回',
    // Uses the same query as `newbackstep`, but gives the flow's bookmark in place of the to-do
    // item, and sets `beenrollback`.
    steps: ({ api, form }) =>
      api.newauth('wf_flowprvacts_url', {
        instanceid: form.flow_instanceid,
        bookmark: form.flow_bookmark,
        beenrollback: true,
      }),
    required: '请选择撤回办理人',
    // Here the comment is sent as the reason for the withdrawal, and no agreement goes with it.
    request: (form, step) => ({
      ...back(form, step),
      beenrollback_reason: form.mcomment,
      beenrollback: true,
      UseOAuthAsUserInfo: true,
    }),
  }),
  freenextstep: {
    component: PostSearchPage,
    props: {
      // The search returns a post under `dep_station_*` names, which are mapped to the approver
      // fields of the request. `free` wraps the post in a list of one.
      request: (form: StepPageExtras, { dep_station_id, dep_station_memo }: Row) =>
        free(form, true, {
          approver_employee_station_id: dep_station_id,
          approver_employee_station_name: dep_station_memo,
        }),
    },
  },
  freeendstep: distributing(endsFlow('freeoverStepCallBack')),
  freebackstep: choosing({
    title: '退回',
    // Without an instance there is nothing to query, so this returns a refusal of its own, in the
    // form of an outcome, and sends no request.
    people: async ({ api, form }) =>
      form.flow_instanceid
        ? api.newauth('wf_freeflowgetprvaps_url', { instanceid: form.flow_instanceid })
        : { is: 'refused', answer: { errorMsg: '无法获取InstanceID,请联系系统管理员' } },
    required: '请选择退回办理人',
    callback: 'freenextstepcallback',
    // This page has no `steps`, so the step argument is ignored. Only the first chosen person
    // counts, and the request names their post, not the person.
    request: (form, _, [handler]) =>
      free(form, false, { approver_employee_station_id: handler?.approver_station_id }),
  }),
})
