/** Whether the phone reports a network connection. */
export async function deviceIsOnline(): Promise<boolean> {
  const { Network } = await import('@capacitor/network')
  return (await Network.getStatus()).connected
}

/** Aborts a request after some milliseconds, as `AbortSignal.timeout` does in newer web views. */
export function timeoutSignal(milliseconds: number): AbortSignal {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), milliseconds)
  return controller.signal
}

/** Marks a failure to load something that a page needs, as opposed to a bug in its code. */
export class NetworkError extends Error {}
