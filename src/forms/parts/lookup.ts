import { listOf, type Row } from '../../core/api/answers'
import type { Outcome } from '../../core/api/transport'

/** The rows of a lookup that a form can do without: a refusal counts as none, but a lost response as unknown. */
export function optionalRows(outcome: Outcome): Row[] | undefined {
  if (outcome.is === 'refused') return []
  return outcome.is === 'accepted' ? listOf(outcome.answer) : undefined
}
