import { storage, stored } from '../../platform/storage'

/**
 * Tracks which user the open pages belong to. A login in a second tab can replace the stored session at any
 * time.
 */

/** Storage key of the user who signed in last; it survives a restart. */
const lastUser = '$lastuser'

let owner = storage.get(lastUser)

export const getOwner = () => owner

export const isOwner = (userName: string) => owner === userName

export function setOwner(userName: string) {
  owner = userName
  storage.set(lastUser, userName)
}

/** Whether another user has signed in from another tab. */
export const isDisplaced = () => (storage.get(lastUser) ?? owner) !== owner

/** Storage for the signed-in user's records. Pages of a displaced user can neither read nor change them. */
export const ownRecords = {
  get: <T>(key: string) => (isDisplaced() ? undefined : stored<T>(key)),
  set(key: string, record: unknown) {
    if (!isDisplaced()) storage.set(key, JSON.stringify(record))
  },
  remove(key: string) {
    if (!isDisplaced()) storage.remove(key)
  },
}

/** Scanned codes that are not submitted yet, per user. They outlive the session, and no other user sees them. */
export function userDrafts() {
  const user = owner
  return {
    get: (key: string) => stored<string[]>(`${key}:${user}`) ?? [],
    set(key: string, codes: readonly string[]) {
      if (codes.length) storage.set(`${key}:${user}`, JSON.stringify(codes))
      else storage.remove(`${key}:${user}`)
    },
  }
}
