import { during } from '../../platform/dialogs'
import type { Row } from '../../core/answers'
import type { StepPageExtras } from '../../core/openers'
import { choosing, distributing, stepPages, type StepChoice } from '../steppages/definition'
import { distributesOnly, endsFlow } from '../steppages/distribution'
import { firstSteps } from '../steppages/firststeps'
import PostSearchPage from '../steppages/PostSearchPage.vue'

/** A way back to an earlier step. Its handler is chosen, but the engine finds him by the step. */
const wayBack = {
  noSteps: '当前没有可以退回的步骤',
  people: ({ office }, { act_instanceid }) => office.newauth('wf_getprvapprovers_url', { act_instanceid }),
  callback: 'backStepCallBack',
} satisfies Partial<StepChoice>

const back = (form: StepPageExtras, step: Row) => ({
  instanceid: form.flow_instanceid,
  CurrentToDoListID: form.flow_todolistid,
  RollbackActID: step.act_id,
  RollbackAct_InstanceID: step.act_instanceid,
  bookmarkname: form.flow_bookmark,
  gonext: false,
})

/** A step of a free flow goes to a post. */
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
  ...firstSteps,
  newnextstep: choosing({
    title: '下一步',
    steps: ({ office, form }) =>
      office.newauth('wf_flownextacts_url', {
        instanceid: form.flow_instanceid,
        FlowToDoListID: form.flow_todolistid,
      }),
    people: ({ office, form }, { act_id }) =>
      during('请求中...', () =>
        office.newauth('wf_getnextapprovers_url', { instanceid: form.flow_instanceid, act_id }),
      ),
    severalFor: ['多人会签', '多人或签'],
    most: 100,
    missing: '请选择办理人！',
    callback: 'nextStepCallBack',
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
    ...wayBack,
    title: '退回',
    steps: ({ office, form }) =>
      office.newauth('wf_flowprvacts_url', {
        instanceid: form.flow_instanceid,
        FlowToDoListID: form.flow_todolistid,
      }),
    missing: '请选择退回办理人',
    request: (form, step) => ({ ...back(form, step), flow_commit: form.mcomment, isagree: form.magree }),
  }),
  gothisback: choosing({
    ...wayBack,
    title: '撤回',
    steps: ({ office, form }) =>
      office.newauth('wf_flowprvacts_url', {
        instanceid: form.flow_instanceid,
        bookmark: form.flow_bookmark,
        beenrollback: true,
      }),
    missing: '请选择撤回办理人',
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
    people: async ({ office, form }) =>
      form.flow_instanceid
        ? office.newauth('wf_freeflowgetprvaps_url', { instanceid: form.flow_instanceid })
        : { is: 'refused', answer: { errorMsg: '无法获取InstanceID,请联系系统管理员' } },
    missing: '请选择退回办理人',
    callback: 'freenextstepcallback',
    request: (form, _, [handler]) =>
      free(form, false, { approver_employee_station_id: handler?.approver_station_id }),
  }),
})
