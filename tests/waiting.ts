import { vi } from 'vitest'

/** Waits for the app itself and not for the clock, so that a test is as fast as the machine and no faster. */

const pause = () => new Promise((resolve) => setTimeout(resolve))

/** How much the phone in use is waiting for, and how often that has changed. */
let work = { running: 0, changes: 0 }

/** Takes a wait out of the count, because the test decides when it ends. */
type Aside = <T>(wait: T | Promise<T>) => Promise<T>

/** A `fetch` whose requests count as work until their answers have been read. */
export function tracked(
  send: (input: RequestInfo | URL, init: RequestInit | undefined, aside: Aside) => Promise<Response>,
): typeof fetch {
  const own = (work = { running: 0, changes: 0 })
  const counted =
    (weight: number): Aside =>
    async (wait) => {
      own.running += weight
      try {
        return await wait
      } finally {
        own.running -= weight
        own.changes++
      }
    }
  return async (input, init) => {
    const response = await counted(1)(send(input, init, counted(-1)))
    const json = response.json.bind(response)
    return Object.assign(response, { json: () => counted(1)(json()) })
  }
}

async function rests(mayGoOn: () => boolean): Promise<boolean> {
  for (let rounds = 0; rounds < 2;) {
    if (!mayGoOn()) return false
    const { changes } = work
    await pause()
    rounds = work.running || work.changes !== changes ? 0 : rounds + 1
  }
  return true
}

const within = (milliseconds: number) => {
  const latest = Date.now() + milliseconds
  return () => Date.now() < latest
}

const patience = 15_000

/** Waits until no code is being loaded and no request is under way, but for those that the test holds back. */
export async function quiet() {
  await vi.dynamicImportSettled()
  if (!(await rests(within(patience)))) throw new Error('The app does not stop sending requests')
}

/** What the pages of a test have begun ends before the next test. */
export const calm = () => rests(within(1000))

/** Waits for something to be there; the complaint says what was missing. */
export async function until<T>(
  find: () => T | undefined | null | false,
  complaint: () => string,
): Promise<T> {
  for (const mayGoOn = within(patience); mayGoOn(); await pause()) {
    const found = find()
    if (found) return found
  }
  throw new Error(complaint())
}
