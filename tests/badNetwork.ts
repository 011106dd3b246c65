import { tracked } from './waiting'

/** A network on which every third answer is wrong. A seed decides which, and how. */

const faults = ['lost', 'unanswered', 'late', 'empty', 'hotel', '401', 'bare', 'resent'] as const

/** Faults that only some services have. Of anything else than a step a phone can't keep a second copy from working. */
const only: Partial<Record<(typeof faults)[number], RegExp>> = {
  bare: /flow\/start|record\/add|\/addMainInfo/,
  resent: /flow\/(process|delete)/,
}

/** A number that depends on nothing but the text. */
function lot(text: string) {
  let hash = 0x811c9dc5
  for (const sign of text) hash = Math.imul(hash ^ sign.charCodeAt(0), 0x01000193)
  return Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d) >>> 8
}

export type Network = ReturnType<typeof badNetwork>

/** Comes between the phone of a test and its servers. */
export function badNetwork(seed: number) {
  const sound = globalThis.fetch
  /** Each request with what happened to it. */
  const log: string[] = []
  /** Counted by service, the faults don't depend on which of two requests leaves first. */
  const counts = new Map<string, number>()
  const late: (() => void)[] = []

  globalThis.fetch = tracked(async (input, init, aside) => {
    const { pathname } = new URL(new Request(input, init).url)
    const answer = () => sound(input, init)
    if (!pathname.startsWith('/office/')) return answer()
    const count = (counts.get(pathname) ?? 0) + 1
    counts.set(pathname, count)
    const draw = (sides: number) => lot(`${seed} ${count} ${sides} ${pathname}`) % sides
    const possible = faults.filter((fault) => only[fault]?.test(pathname) ?? true)
    const fault = draw(3) ? undefined : possible[draw(possible.length)]
    log.push(`${pathname.slice(8)} ${fault ?? ''}`)

    switch (fault) {
      case 'unanswered':
        await answer()
        throw new TypeError('Failed to fetch')
      case 'lost':
        throw new TypeError('Failed to fetch')
      case 'late': {
        const response = await answer()
        await aside(new Promise<void>((arrive) => late.push(arrive)))
        return response
      }
      case 'empty':
        if (draw(5) < 3) await answer()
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
    /** Lets the newest of the late answers arrive; tells whether there was one. */
    catchUp() {
      const arrive = late.pop()
      arrive?.()
      return arrive !== undefined
    },
  }
}
