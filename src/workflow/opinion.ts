import { choose } from '../platform/dialogs'
import type { WfModel } from './model'

const agreements = [
  { text: '同意', value: 'true' },
  { text: '不同意', value: 'false' },
] as const

/** An approver's decision and comment. */
export type Opinion = Pick<WfModel, 'oaSPYJValue' | 'oaSPYJValueName' | 'appIdea'>

const isLabelOnly = ({ appIdea }: Opinion) => agreements.some(({ text }) => text === appIdea)

/** Whether the user has written a comment other than the decision's label. */
export const isOwnOpinion = (opinion: Opinion) => opinion.appIdea.trim() !== '' && !isLabelOnly(opinion)

/** Sets the decision. A comment that the user wrote stays; one that is just the label follows the decision. */
export function decide(opinion: Opinion, agrees: boolean) {
  const { text, value } = agreements[agrees ? 0 : 1]
  Object.assign(
    opinion,
    { oaSPYJValueName: text, oaSPYJValue: value },
    isLabelOnly(opinion) && { appIdea: text },
  )
}

/**
 * Lets the user agree or disagree, and sets the comment to the chosen label. With `appliesOnOpen` (second-
 * generation forms) the current label is applied as soon as the list opens.
 */
export async function SPYJPickerShow(opinion: Opinion, { appliesOnOpen = false } = {}) {
  const apply = ({ text, value }: (typeof agreements)[number]) =>
    Object.assign(opinion, { oaSPYJValueName: text, oaSPYJValue: value, appIdea: text })
  const current = opinion.oaSPYJValue === 'false' ? 1 : 0
  if (appliesOnOpen) apply(agreements[current])
  const chosen = await choose(agreements, { title: '审批意见', current })
  if (chosen) apply(chosen)
}
