import { ref, shallowRef } from 'vue'
import { rowsOf, type Answer, type Row } from '../core/answers'
import { newest } from '../core/newest'
import type { Outcome } from '../core/transport'

export type RowsState = 'unasked' | 'asking' | 'answered' | 'lost'

/** Rows asked from the server. A new question clears them, and late answers of older ones are dropped. */
export function useRows<A extends unknown[]>(
  ask: (...about: A) => Promise<Outcome>,
  read: (answer: Answer) => Row[] = rowsOf,
) {
  const rows = shallowRef<readonly Row[]>([])
  const state = ref<RowsState>('unasked')
  const question = newest()

  /** The outcome, unless a newer question has been asked meanwhile. */
  async function load(...about: A): Promise<Outcome | undefined> {
    const isNewest = question()
    rows.value = []
    state.value = 'asking'
    const outcome = await ask(...about)
    if (!isNewest()) return
    if (outcome.is === 'accepted') rows.value = read(outcome.answer)
    // Refused rows are as little known as lost ones.
    state.value = outcome.is === 'accepted' ? 'answered' : 'lost'
    return outcome
  }
  return { rows, state, load }
}
