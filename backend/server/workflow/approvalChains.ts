import type { StepDefinition } from './versions'

/** A step that one holder of these types of post handles. */
export const approval = (actname: string, ...posts: string[]): StepDefinition => ({
  actname,
  acttypename: '单人审批',
  posts,
})

/** A step that all who were chosen have to sign. It needs a stage of its own: pages go by a stage's first step. */
const countersign = (actname: string, ...posts: string[]): StepDefinition => ({
  actname,
  acttypename: '多人会签',
  posts,
})

export const manager = approval('大区经理审批', '大区经理', '主管')
export const provinceManager = approval('省区经理审批', '省区经理')
export const accounts = approval('财务审批', '会计')
export const departments = countersign('部门会签', '主管', '省区经理')

/** The applicant's manager, then HR or the province manager. */
export const usualChain = [[manager], [approval('人事审批', '人事专员'), provinceManager]]

/** The superior assesses, then the applicant confirms the result. */
export const confirmedChain = [
  [approval('上级领导审批', '大区经理', '省区经理', '主管')],
  [{ ...approval('发起人确认'), allowsApplicant: true }],
]

/** A record that needs no approval: its applicant sends it to himself, and so ends it. */
export const ownChain = [[{ ...approval('结束'), allowsApplicant: true, isEnd: true }]]

/** Like `ownChain`, but no recipient is chosen. */
export const endChain = [[{ ...approval('结束'), isEnd: true }]]

/** Each handler names the post that is next. */
export const freeChain: StepDefinition[][] = []
