import { ref, shallowRef } from 'vue'
import { rowsOf, type Answer, type Row } from '../core/api/answers'
import { newest } from '../core/async/newest'
import type { Outcome } from '../core/api/transport'

/** Rows asked from the server. Late answers of older questions are dropped. */
export function useRows<A extends unknown[]>(
  ask: (...about: A) => Promise<Outcome>,
  read: (answer: Answer) => Row[] = rowsOf,
) {
  const rows = shallowRef<readonly Row[]>([])
  const state = ref<'unasked' | 'asking' | 'answered' | 'lost'>('unasked')
  const question = newest()

  /** Asks for rows in place of the present ones, which stay when none come. Gives nothing once overtaken. */
  async function search(...about: A): Promise<Outcome | undefined> {
    const isNewest = question()
    state.value = 'asking'
    const outcome = await ask(...about)
    if (!isNewest()) return
    if (outcome.is === 'accepted') rows.value = read(outcome.answer)
    // Refused rows are as little known as lost ones.
    state.value = outcome.is === 'accepted' || rows.value.length ? 'answered' : 'lost'
    return outcome
  }

  /** Asks for the rows of something else, for which the present ones mean nothing. */
  function load(...about: A) {
    rows.value = []
    return search(...about)
  }
  return { rows, state, load, search }
}

export type Rows = Pick<ReturnType<typeof useRows>, 'rows' | 'state'>
