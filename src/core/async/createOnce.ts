import { alert } from '../../platform/dialogs'
import { isUnconfirmed } from './flowActions'
import { deferErrors } from '../api/networkErrors'
import type { Outcome } from '../api/transport'

/** How one kind of server creates a record, and how it finds one whose answer was lost. */
export interface Creation {
  isNew(): boolean
  /** Gets what the record will be recognised by, such as its number; tells whether the save can go on. */
  prepare?(): Promise<boolean>
  /** Posts the record, and takes its key from an accepted answer. */
  create(): Promise<Outcome>
  /** Looks for the record of an earlier try and takes its key; undefined when the server doesn't tell. */
  find(): Promise<boolean | undefined>
  /** Saves into the record that was found; some records can't be changed. */
  update?(): Promise<boolean>
  /** The values that only the first save stores, and how they are read back; `reload` tells whether they were. */
  immutable?: { values(): unknown; reload(): Promise<boolean>; message: string }
  /** Tells the user of a refusal. */
  onRefused(outcome: Outcome): unknown
}

/** The first save of a record. It may be tried again and again, and creates one record. */
export function createOnce({ isNew, prepare, create, find, update, immutable, onRefused }: Creation) {
  const snapshot = () => JSON.stringify(immutable?.values())
  /** The immutable values of each try that may have reached the server. */
  const unconfirmed: string[] = []

  /** The user may have typed on since the try that got through. */
  async function catchUp(): Promise<boolean> {
    const isSaved = (await update?.()) ?? true
    const entered = snapshot()
    if (!immutable || unconfirmed.every((sent) => sent === entered)) return isSaved
    // Of several tries, the one that got through may be the one with these values.
    const wasRead = await immutable.reload()
    if (wasRead && unconfirmed.includes(entered) && snapshot() === entered) return isSaved
    await alert(immutable.message)
    return isSaved && !!update
  }

  return async (): Promise<boolean> => {
    const isRetry = unconfirmed.length > 0
    const wasFound = isRetry && (await find())
    if (wasFound !== false) return !!wasFound && catchUp()
    if (prepare && !(await prepare())) return false
    const sent = snapshot()
    let outcome!: Outcome
    let isConfirmed = false
    const isCreated = await deferErrors(async () => {
      outcome = await create()
      if (outcome.is === 'accepted' || isUnconfirmed(outcome)) unconfirmed.push(sent)
      isConfirmed = !isNew()
      if (!isConfirmed && unconfirmed.length) await find()
      return !isNew()
    })
    // What was found may be an earlier try that has arrived late, with older values.
    if (isCreated) return isConfirmed || !isRetry || catchUp()
    await (outcome.is === 'accepted' ? alert('还不能确认是否保存成功，请再保存一次') : onRefused(outcome))
    return false
  }
}
