import { accepted } from '../../core/api/apiClient'
import { silently } from '../../core/api/networkErrors'
import { parseTime, type Mailbox } from './mailbox'

/** By how many milliseconds the server's clock may lag behind the phone's. */
const clockLag = 300_000

/**
 * Creates a function that sends a message at most once and returns whether the server has it. If a response
 * was lost the message may have arrived, so the sent list is checked before resending.
 */
export function createSender<Row>(mailbox: Mailbox<Row>) {
  /** Messages whose response was lost, each with a predicate that recognises it in the sent list. */
  const unconfirmed = new Map<string, (row: Row) => boolean>()

  const readSent = () => mailbox.read('hassendlist', 0)

  /** Must not match an identical message that was sent earlier. */
  async function matcherFor(message: string) {
    const since = Date.now() - clockLag
    const earlier = new Set((await silently(readSent))?.map((row) => mailbox.toMessage(row).time))
    return (row: Row) => {
      const { time } = mailbox.toMessage(row)
      return mailbox.isSame(row, message) && parseTime(time) >= since && !earlier.has(time)
    }
  }

  /** Undefined if the sent list could not be loaded. */
  const hasArrived = async (matches: (row: Row) => boolean) => (await readSent())?.some(matches)

  async function send(message: string): Promise<boolean> {
    const earlierMatcher = unconfirmed.get(message)
    const arrived = earlierMatcher ? await hasArrived(earlierMatcher) : false
    if (arrived !== false) return arrived === true
    const matches = earlierMatcher ?? (await matcherFor(message))
    const outcome = await mailbox.save(message)
    if (outcome.is !== 'lost') return accepted(outcome)
    unconfirmed.set(message, matches)
    return (await hasArrived(matches)) === true
  }

  return async (message: string) => {
    const sent = await send(message)
    if (sent) unconfirmed.delete(message)
    return sent
  }
}
