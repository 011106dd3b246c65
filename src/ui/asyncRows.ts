import { ref, shallowRef } from 'vue'
import { messageOf, rowsOf, type Answer, type Row } from '../core/api/answers'
import { newest } from '../core/async/newest'
import type { Outcome } from '../core/api/transport'
import { alert } from '../platform/dialogs'

export const alertRefusal = (answer: Answer) => alert(messageOf(answer))

/** Rows fetched from the server, with their loading state. Responses to superseded requests are dropped. */
export function useRows<A extends unknown[]>(
  request: (...args: A) => Promise<Outcome>,
  /** Shows a refusal. The list then counts as empty; without it, as lost. */
  onRefused?: (answer: Answer) => unknown,
  parse: (answer: Answer) => Row[] = rowsOf,
) {
  const rows = shallowRef<readonly Row[]>([])
  const state = ref<'idle' | 'loading' | 'loaded' | 'lost'>('idle')
  const startRequest = newest()

  /** Refetches, keeping the current rows on failure. Returns undefined if a newer request has superseded it. */
  async function search(...args: A): Promise<Outcome | undefined> {
    const isNewest = startRequest()
    state.value = 'loading'
    const outcome = await request(...args)
    if (!isNewest()) return
    if (outcome.is === 'accepted') rows.value = parse(outcome.answer)
    if (outcome.is === 'refused') onRefused?.(outcome.answer)
    const isKnown = outcome.is === 'accepted' || (outcome.is === 'refused' && onRefused)
    state.value = isKnown || rows.value.length ? 'loaded' : 'lost'
    return outcome
  }

  /** Like `search`, but clears the current rows first. */
  function load(...args: A) {
    rows.value = []
    return search(...args)
  }
  return { rows, state, load, search }
}

export type Rows = Pick<ReturnType<typeof useRows>, 'rows' | 'state'>
