import { ref, type Ref } from 'vue'

/** Wraps a tap handler so that further calls are ignored while it is running. */
export function exclusive<A extends unknown[]>(
  work: (...args: A) => Promise<unknown>,
): ((...args: A) => Promise<void>) & { busy: Ref<boolean> } {
  const busy = ref(false)
  const run = async (...args: A) => {
    if (busy.value) return
    busy.value = true
    try {
      await work(...args)
    } finally {
      busy.value = false
    }
  }
  return Object.assign(run, { busy })
}

/** Waits for work that helps but isn't essential, at most a few seconds; undefined if it takes longer. */
export const waitBriefly = <T>(work?: Promise<T>, milliseconds = 2000): Promise<T | undefined> =>
  Promise.race([work, new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds))])

/** Concurrent calls share one run and its result. */
export function singleFlight<T>(work: () => Promise<T>): () => Promise<T> {
  let pending: Promise<T> | undefined
  return () => (pending ??= work().finally(() => (pending = undefined)))
}
