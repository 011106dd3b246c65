/**
 * Every API layer reports lost requests to the user. That is premature for a write that may have arrived
 * anyway, and needless for a background read, so this module can defer or drop the message.
 */

type Message = () => unknown

/** Returns true if it intercepts the message. */
type Holder = (message: Message) => boolean

const holders = new Set<Holder>()

/**
 * Returns a function that shows a request's error unless it is deferred or dropped. Call it when the request
 * starts, before any `await`.
 */
export function errorReporter() {
  const atStart = [...holders]
  return (message: Message) => (atStart.filter((hold) => hold(message)).length ? undefined : message())
}

/**
 * Runs a write together with the check for its effect. Only if the result is falsy is the first error shown.
 * It holds the errors of all requests that start meanwhile, so the user must be kept waiting until it ends.
 */
export async function deferErrors<T>(work: () => Promise<T>): Promise<T> {
  const held: Message[] = []
  const holder: Holder = (message) => holders.has(holder) && held.push(message) > 0
  holders.add(holder)
  const result = await work().finally(() => holders.delete(holder))
  if (!result) void held[0]?.()
  return result
}

const drop: Holder = () => true

/** Drops the errors of the requests that `start` sends before its first `await`. */
export function silently<T>(start: () => T): T {
  holders.add(drop)
  try {
    return start()
  } finally {
    holders.delete(drop)
  }
}
