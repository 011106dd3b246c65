import { accepted } from '../../core/api/apiClient'
import { deferErrors, silently } from '../../core/api/networkErrors'
import { waitBriefly } from '../../core/async/once'
import { parseTime, type Mailbox } from './mailbox'

/** By how many milliseconds the server's clock may lag behind the phone's. */
const clockLag = 300_000

/**
 * Creates a function that sends a message at most once and returns whether the server has it. If a response
 * was lost the message may have arrived, so the sent list is checked before resending.
 */
export function createSender<Row>(mailbox: Mailbox<Row>) {
  /** Messages whose response was lost, each with a check whether it has arrived. */
  const unconfirmed = new Map<string, () => Promise<boolean | undefined>>()

  const readSent = () => silently(() => mailbox.read('hassendlist', 0))
  const timeOf = (row: Row) => mailbox.toMessage(row).time

  /** Creates the check; it returns undefined if the sent list can't be loaded. */
  async function checkFor(message: string) {
    const start = Date.now()
    const earlier = (await waitBriefly(readSent()))?.map(timeOf)
    // If the earlier messages are unknown, only the time, in whole seconds, distinguishes an identical one.
    const since = earlier ? start - clockLag : start - (start % 1000)
    return async () =>
      (await readSent())?.some((row) => {
        const time = timeOf(row)
        return mailbox.isSame(row, message) && parseTime(time) >= since && !earlier?.includes(time)
      })
  }

  async function send(message: string): Promise<boolean> {
    const earlierCheck = unconfirmed.get(message)
    const arrived = earlierCheck ? await earlierCheck() : false
    if (arrived !== false) return arrived === true
    const hasArrived = earlierCheck ?? (await checkFor(message))
    return deferErrors(async () => {
      const outcome = await mailbox.save(message)
      if (outcome.is !== 'lost') return accepted(outcome)
      unconfirmed.set(message, hasArrived)
      return (await hasArrived()) === true
    })
  }

  return async (message: string) => {
    const sent = await send(message)
    if (sent) unconfirmed.delete(message)
    return sent
  }
}
