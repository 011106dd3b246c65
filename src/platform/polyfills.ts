/** What the app needs and the oldest supported web views lack. */

AbortSignal.timeout ??= (milliseconds) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), milliseconds)
  return controller.signal
}

globalThis.reportError ??= (error) =>
  queueMicrotask(() => {
    throw error
  })
