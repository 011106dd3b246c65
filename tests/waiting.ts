import { vi } from 'vitest'

/** Waits on the app's activity instead of fixed delays, so that tests don't depend on the machine's speed. */

const nextFrame = requestAnimationFrame.bind(globalThis)

const pause = () => new Promise((resolve) => setTimeout(resolve))

/** The current test's amount of pending work, and how often it has changed. */
let work = { running: 0, changes: 0 }

/** Makes `settled` wait for a promise; with a weight of -1, excuses the request that is waiting for it. */
export async function pending<T>(wait: T | Promise<T>, own = work, weight = 1): Promise<T> {
  own.running += weight
  try {
    return await wait
  } finally {
    own.running -= weight
    own.changes++
  }
}

/** Excludes a promise from the count, because the test decides when it settles. */
type Untracked = <T>(wait: T | Promise<T>) => Promise<T>

/** A `fetch` whose requests count as pending until their responses have been read. */
export function tracked(
  send: (input: RequestInfo | URL, init: RequestInit | undefined, untracked: Untracked) => Promise<Response>,
): typeof fetch {
  const own = (work = { running: 0, changes: 0 })
  const untracked: Untracked = (wait) => pending(wait, own, -1)
  // Some requests are sent after the next paint.
  globalThis.requestAnimationFrame = (callback) => {
    void pending(new Promise(nextFrame))
    return nextFrame(callback)
  }
  return async (input, init) => {
    const response = await pending(send(input, init, untracked), own)
    const json = response.json.bind(response)
    return Object.assign(response, { json: () => pending(json(), own) })
  }
}

async function waitForIdle(hasTime: () => boolean): Promise<boolean> {
  for (let rounds = 0; rounds < 2;) {
    if (!hasTime()) return false
    const { changes } = work
    // In every round, since a response or a paint can lead to an import, and that to the next request.
    await vi.dynamicImportSettled()
    rounds = work.running || work.changes !== changes ? 0 : rounds + 1
  }
  return true
}

const within = (milliseconds: number) => {
  const deadline = Date.now() + milliseconds
  return () => Date.now() < deadline
}

/** Long enough for a page's first opening on a busy machine. */
const timeout = 45_000

/** Waits until no code is being loaded and no request is under way, except those that the test holds back. */
export async function settled() {
  if (await waitForIdle(within(timeout))) return
  const state = work.running ? `${work.running} requests are unanswered` : 'it keeps sending requests'
  throw new Error(`The app was still busy after ${timeout / 1000} s: ${state}, or the machine is overloaded`)
}

/** Lets leftover requests finish before the next test. */
export const drain = () => waitForIdle(within(1000))

const isBroken = () =>
  document.querySelector('.layer:last-child .van-empty')?.textContent.includes('页面出错了')

/** Polls until `find` returns a value; `describeFailure` says what is missing after a while, or on a broken page. */
export async function until<T>(
  find: () => T | undefined | null | false,
  describeFailure: () => string,
): Promise<T> {
  for (const hasTime = within(timeout); hasTime(); await pause()) {
    const found = find()
    if (found) return found
    if (isBroken()) break
  }
  throw new Error(describeFailure())
}
