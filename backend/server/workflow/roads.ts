import type { StepPlan } from './versions'

/** A step that one holder of these types of post handles. */
export const approval = (actname: string, ...posts: string[]): StepPlan => ({
  actname,
  acttypename: '单人审批',
  posts,
})

/** A step that all who were chosen have to sign. It needs a stage of its own: pages go by a stage's first step. */
export const countersign = (actname: string, ...posts: string[]): StepPlan => ({
  actname,
  acttypename: '多人会签',
  posts,
})

export const manager = approval('大区经理审批', '大区经理', '主管')
export const provinceManager = approval('省区经理审批', '省区经理')
export const accounts = approval('财务审批', '会计')
export const departments = countersign('部门会签', '主管', '省区经理')

/** First one's manager, then the staff office or the manager of the province. */
export const usualRoad = [[manager], [approval('人事审批', '人事专员'), provinceManager]]

/** One's superior judges, and the applicant confirms what came of it. */
export const confirmedRoad = [
  [approval('上级领导审批', '大区经理', '省区经理', '主管')],
  [{ ...approval('发起人确认'), takesApplicant: true }],
]

/** A record that needs no approval: its applicant sends it to himself, and so ends it. */
export const ownRoad = [[{ ...approval('结束'), takesApplicant: true, isEnd: true }]]

/** The same where he sends it to nobody. */
export const endRoad = [[{ ...approval('结束'), isEnd: true }]]

/** Each handler names the post that is next. */
export const freeRoad: StepPlan[][] = []
