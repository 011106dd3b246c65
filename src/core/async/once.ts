import { ref, type Ref } from 'vue'

/** Work that a control starts: a second tap does nothing until the first has ended, however it ends. */
export function once<A extends unknown[]>(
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

/** Calls that come while the work is under way share its result. */
export function singleFlight<T>(work: () => Promise<T>): () => Promise<T> {
  let pending: Promise<T> | undefined
  return () => (pending ??= work().finally(() => (pending = undefined)))
}
