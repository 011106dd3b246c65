import { alert } from '../../platform/dialogs'
import { deferErrors } from '../api/networkErrors'
import { isUnconfirmed, type Outcome } from '../api/transport'

/** How to create a record on one kind of server, and how to find it if the response was lost. */
export interface Creation<Attempt> {
  isNew(): boolean
  /** Returns what identifies the record of this attempt later; false if the save can't proceed. */
  prepare(): Promise<Attempt | false>
  /** Posts the record, and stores its key if the server accepts it. */
  create(): Promise<Outcome>
  /** Looks for the record of an attempt and stores its key; undefined if the lookup fails, which it reports. */
  find(attempt: Attempt): Promise<boolean | undefined>
  /** Updates the record that was found. Absent for records that can't be changed. */
  update?(): Promise<boolean>
  /** Values that only the first save stores. `reload` reads them back. */
  immutable?: { values(): unknown; reload(): Promise<unknown>; message: string }
  /** Reports the failure. */
  onRefused(outcome: Outcome): unknown
}

/** Makes the first save of a record idempotent: if its response was lost, the next save looks for the record. */
export function createOnce<Attempt>(creation: Creation<Attempt>) {
  const { isNew, prepare, create, find, update, immutable, onRefused } = creation
  const snapshot = () => JSON.stringify(immutable?.values())
  /** The last attempt, if it may have reached the server. */
  let last: { attempt: Attempt; immutable: string } | undefined

  /** Saves what the user has entered since that attempt. */
  async function catchUp(): Promise<boolean> {
    const isSaved = (await update?.()) ?? true
    if (!immutable || last?.immutable === snapshot()) return isSaved
    await immutable.reload()
    await alert(immutable.message)
    return isSaved && !!update
  }

  return async (): Promise<boolean> => {
    const wasFound = last ? await find(last.attempt) : false
    if (wasFound !== false) return !!wasFound && catchUp()
    const attempt = await prepare()
    if (!attempt) return false
    const sent = { attempt, immutable: snapshot() }
    let outcome!: Outcome
    const isCreated = await deferErrors(async () => {
      outcome = await create()
      if (!isNew()) return true
      if (outcome.is === 'refused' && !isUnconfirmed(outcome)) return false
      last = sent
      return find(attempt)
    })
    if (!isCreated)
      await (outcome.is === 'accepted' ? alert('还不能确认是否保存成功，请再保存一次') : onRefused(outcome))
    return !!isCreated
  }
}
