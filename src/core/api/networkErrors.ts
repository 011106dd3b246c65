/**
 * Every API layer reports lost requests to the user. That is premature for a write that may have arrived
 * anyway, and needless for a background read, so this module can defer or drop the message.
 */

type Message = () => unknown

/** Returns true if it intercepts the message. */
type Interceptor = (message: Message) => boolean

const interceptors = new Set<Interceptor>()

/**
 * Returns a function that shows a request's error unless it is deferred or dropped. Call it when the request
 * starts, before any `await`.
 */
export function errorReporter() {
  const atStart = [...interceptors]
  return (message: Message) =>
    atStart.filter((intercept) => intercept(message)).length ? undefined : message()
}

/**
 * Runs a write together with the check for its effect. Only if the result is falsy is the first error shown.
 * It holds the errors of all requests that start meanwhile, so the user must be kept waiting until it ends.
 */
export async function deferErrors<T>(work: () => Promise<T>): Promise<T> {
  const deferred: Message[] = []
  const interceptor: Interceptor = (message) => interceptors.has(interceptor) && deferred.push(message) > 0
  interceptors.add(interceptor)
  const result = await work().finally(() => interceptors.delete(interceptor))
  if (!result) void deferred[0]?.()
  return result
}

/** Runs some writes and returns whether they succeeded, or undefined if a lost request was to blame. */
export async function unlessLost(work: () => Promise<boolean>): Promise<boolean | undefined> {
  let isLost = false
  const notice: Interceptor = () => {
    isLost = true
    return false
  }
  interceptors.add(notice)
  const hasSucceeded = await work().finally(() => interceptors.delete(notice))
  return hasSucceeded || (isLost ? undefined : false)
}

const drop: Interceptor = () => true

/** Drops the errors of the requests that `start` sends before its first `await`. */
export function silently<T>(start: () => T): T {
  interceptors.add(drop)
  try {
    return start()
  } finally {
    interceptors.delete(drop)
  }
}
