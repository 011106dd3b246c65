import { tracked } from './waiting'

/** A network on which about every third request fails. A seed decides which, and how. */

const faults = ['lost', 'unanswered', 'late', 'empty', 'hotel', '401', 'bare', 'resent'] as const

/** Faults limited to some services. The client can guard against a duplicated request only for workflow steps. */
const limitedTo: Partial<Record<(typeof faults)[number], RegExp>> = {
  bare: /flow\/start|record\/add|\/addMainInfo/,
  resent: /flow\/(process|delete)/,
}

/** A deterministic hash, used as a seeded random number. */
function hashOf(text: string) {
  let hash = 0x811c9dc5
  for (const char of text) hash = Math.imul(hash ^ char.charCodeAt(0), 0x01000193)
  return Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d) >>> 8
}

export type Network = ReturnType<typeof badNetwork>

/** Wraps `fetch` to inject faults. */
export function badNetwork(seed: number) {
  const realFetch = globalThis.fetch
  /** Each request with what happened to it. */
  const log: string[] = []
  /** Counted per service, so that faults don't depend on the order of concurrent requests. */
  const counts = new Map<string, number>()
  const late: (() => void)[] = []

  globalThis.fetch = tracked(async (input, init, untracked) => {
    const { pathname } = new URL(new Request(input, init).url)
    const answer = () => realFetch(input, init)
    if (!pathname.startsWith('/office/')) return answer()
    const count = (counts.get(pathname) ?? 0) + 1
    counts.set(pathname, count)
    const roll = (sides: number) => hashOf(`${seed} ${count} ${sides} ${pathname}`) % sides
    const possible = faults.filter((fault) => limitedTo[fault]?.test(pathname) ?? true)
    const fault = roll(3) ? undefined : possible[roll(possible.length)]
    log.push(`${pathname.slice(8)} ${fault ?? ''}`)

    switch (fault) {
      case 'unanswered':
        await answer()
        throw new TypeError('Failed to fetch')
      case 'lost':
        throw new TypeError('Failed to fetch')
      case 'late': {
        const response = await answer()
        await untracked(new Promise<void>((arrive) => late.push(arrive)))
        return response
      }
      case 'empty':
        if (roll(5) < 3) await answer()
        return Response.json({})
      case 'hotel':
        return new Response('<html><title>酒店网络登录</title></html>')
      case '401':
        return new Response('', { status: 401 })
      case 'bare':
        return Response.json({ ...((await (await answer()).json()) as object), executedModel: undefined })
      case 'resent':
        await answer()
        return answer()
      default:
        return answer()
    }
  })

  return {
    log,
    /** Delivers the newest delayed response; returns whether there was one. */
    catchUp() {
      const arrive = late.pop()
      arrive?.()
      return arrive !== undefined
    },
  }
}
