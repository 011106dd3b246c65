import { choose } from '../platform/dialogs'
import type { WfModel } from './model'

const agreements = [
  { text: '同意', value: 'true' },
  { text: '不同意', value: 'false' },
] as const

/** What a form's user thinks of the request. */
export type Opinion = Pick<WfModel, 'oaSPYJValue' | 'oaSPYJValueName' | 'appIdea'>

const isWord = ({ appIdea }: Opinion) => agreements.some(({ text }) => text === appIdea)

/** Whether the user has written more than the word for his decision. */
export const isOwnOpinion = (opinion: Opinion) => opinion.appIdea.trim() !== '' && !isWord(opinion)

/** Takes a decision that was made with a button. What the user wrote stays; a mere word follows the decision. */
export function decide(opinion: Opinion, agrees: boolean) {
  const { text, value } = agreements[agrees ? 0 : 1]
  Object.assign(opinion, { oaSPYJValueName: text, oaSPYJValue: value }, isWord(opinion) && { appIdea: text })
}

/** Lets the user agree or disagree. The word becomes the opinion; in the second generation from the opening of the list on. */
export async function SPYJPickerShow(opinion: Opinion, { takesAtOnce = false } = {}) {
  const take = ({ text, value }: (typeof agreements)[number]) =>
    Object.assign(opinion, { oaSPYJValueName: text, oaSPYJValue: value, appIdea: text })
  const current = opinion.oaSPYJValue === 'false' ? 1 : 0
  if (takesAtOnce) take(agreements[current])
  const chosen = await choose(agreements, { title: '审批意见', current })
  if (chosen) take(chosen)
}
