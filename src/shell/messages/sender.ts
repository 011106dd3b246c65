import { acceptedOrAlert } from '../../core/api/apiClient'
import { deferErrors, ignoreLost } from '../../core/api/networkErrors'
import { parseTime, type Mailbox } from './mailbox'

/** By how many milliseconds the server's clock may lag behind the phone's. */
const clockLag = 300_000

/**
 * Creates a function that sends a message at most once and returns whether the server has it. A message whose
 * response was lost may have arrived, so it is looked for in the sent list, where it can't be one of the rows
 * that the page has loaded before.
 */
export function createSender<Row>(mailbox: Mailbox<Row>, loadedRows: () => readonly Row[]) {
  /** The message whose response was lost, and the earliest time that the server can have given it. */
  let lost: { message: string; since: number } | undefined

  const timeOf = (row: Row) => mailbox.toMessage(row).time

  /** Returns undefined if the sent list can't be loaded. */
  async function hasArrived({ message, since }: { message: string; since: number }) {
    const rows = await ignoreLost(() => mailbox.read('hassendlist', 0))
    const earlier = new Set(loadedRows().map(timeOf))
    return rows?.some((row) => {
      const time = timeOf(row)
      return mailbox.isSame(row, message) && parseTime(time) >= since && !earlier.has(time)
    })
  }

  async function send(message: string): Promise<boolean> {
    const arrived = lost?.message === message ? await hasArrived(lost) : false
    if (arrived !== false) return arrived === true
    const since = Date.now() - clockLag
    return deferErrors(async () => {
      const outcome = await mailbox.save(message)
      if (outcome.is !== 'lost') return acceptedOrAlert(outcome)
      lost = { message, since }
      return (await hasArrived(lost)) === true
    })
  }

  return async (message: string) => {
    const sent = await send(message)
    if (sent) lost = undefined
    return sent
  }
}
