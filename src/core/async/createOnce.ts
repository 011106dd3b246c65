import { alert } from '../../platform/dialogs'
import { isUnconfirmed } from './flowActions'
import { deferErrors } from '../api/networkErrors'
import type { Outcome } from '../api/transport'

/** How to create a record on one kind of server, and how to find it if the response was lost. */
export interface Creation {
  isNew(): boolean
  /** Fetches what identifies the record later, such as its number; returns whether the save can proceed. */
  prepare?(): Promise<boolean>
  /** Posts the record, and stores its key if the server accepts it. */
  create(): Promise<Outcome>
  /** Looks for the record of an earlier attempt and stores its key; undefined if the lookup fails. */
  find(): Promise<boolean | undefined>
  /** Updates the record that was found. Absent for records that can't be changed. */
  update?(): Promise<boolean>
  /** Values that only the first save stores. `reload` reads them back and returns whether that worked. */
  immutable?: { values(): unknown; reload(): Promise<boolean>; message: string }
  /** Shows the refusal. */
  onRefused(outcome: Outcome): unknown
}

/** Makes the first save of a record idempotent: however often it is retried, it creates one record. */
export function createOnce({ isNew, prepare, create, find, update, immutable, onRefused }: Creation) {
  const snapshot = () => JSON.stringify(immutable?.values())
  /** The immutable values of each attempt that may have reached the server. */
  const unconfirmed: string[] = []

  /** Saves what the user has entered since the attempt that got through. */
  async function catchUp(): Promise<boolean> {
    const isSaved = (await update?.()) ?? true
    const entered = snapshot()
    if (!immutable || unconfirmed.every((sent) => sent === entered)) return isSaved
    // Of several attempts, the one that got through may be the one with these values.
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
    // The record found may be from an earlier attempt that arrived late, with older values.
    if (isCreated) return isConfirmed || !isRetry || catchUp()
    await (outcome.is === 'accepted' ? alert('还不能确认是否保存成功，请再保存一次') : onRefused(outcome))
    return false
  }
}
