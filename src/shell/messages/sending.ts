import { accepted } from '../../core/api/apiClient'
import { instantOf, type Mailbox } from './mailbox'

/** By how many milliseconds the server's clock may lag behind the phone's. */
const clockLag = 300_000

/**
 * Sends the messages of a box, and tells whether the service has one.
 * A message whose answer was lost may have arrived, so it is looked for among the sent ones before it goes again.
 */
export function sendingOnce<Row>(mailbox: Mailbox<Row>, sentBefore: () => readonly Row[]) {
  /** The messages in doubt, each with the test for its row. */
  const doubts = new Map<string, (row: Row) => boolean>()

  /** The same words may have gone to the same people earlier. */
  function rowOf(message: string) {
    const since = Date.now() - clockLag
    const earlier = new Set(sentBefore().map((row) => mailbox.shown(row).time))
    return (row: Row) => {
      const { time } = mailbox.shown(row)
      return mailbox.isSame(row, message) && instantOf(time) >= since && !earlier.has(time)
    }
  }

  /** Nothing while that is not known. */
  const hasArrived = async (isIt: (row: Row) => boolean) => (await mailbox.read('hassendlist', 0))?.some(isIt)

  async function send(message: string): Promise<boolean> {
    const doubt = doubts.get(message)
    const arrived = doubt ? await hasArrived(doubt) : false
    if (arrived !== false) return arrived === true
    const isIt = doubt ?? rowOf(message)
    const outcome = await mailbox.save(message)
    if (outcome.is !== 'lost') return accepted(outcome)
    doubts.set(message, isIt)
    return (await hasArrived(isIt)) === true
  }

  return async (message: string) => {
    const sent = await send(message)
    if (sent) doubts.delete(message)
    return sent
  }
}
