/**
 * Every API layer reports lost requests to the user. That is premature for a write that may have arrived
 * anyway, and needless for a background read, so this module can defer or drop the message.
 */

type Message = () => unknown

/** Returns true if it intercepts the message. */
type Interceptor = (message: Message) => boolean

const interceptors = new Set<Interceptor>()

/** How many lost requests the user knows of. */
let known = 0
export const countLoss = () => void known++

/**
 * Returns a function that shows a request's error unless it is deferred or dropped. Call it when the request
 * starts, before any `await`.
 */
export function errorReporter() {
  const atStart = [...interceptors]
  return (message: Message) => {
    const show = () => {
      countLoss()
      return message()
    }
    return atStart.filter((intercept) => intercept(show)).length ? undefined : show()
  }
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

/** Runs some writes. Their failure becomes undefined if the user has meanwhile learned of a lost request. */
export async function unlessLost<T>(work: () => Promise<T>): Promise<T | undefined> {
  const before = known
  const result = await work()
  return result === false && known > before ? undefined : result
}

const drop: Interceptor = () => true

/** Drops the errors of the requests that `start` sends before its first `await`. */
export function ignoreLost<T>(start: () => T): T {
  interceptors.add(drop)
  try {
    return start()
  } finally {
    interceptors.delete(drop)
  }
}
