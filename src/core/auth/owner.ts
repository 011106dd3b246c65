import { storage, stored } from '../../platform/storage'

/** Whose the open pages are. The stored logins can become another's at any time, by a login in a second tab. */

/** Who signed in last; the app may have been started anew since then. */
const lastUser = '$lastuser'

let owner = storage.get(lastUser)

export const getOwner = () => owner

export const isOwner = (userName: string) => owner === userName

export function setOwner(userName: string) {
  owner = userName
  storage.set(lastUser, userName)
}

/** Whether somebody else has signed in beside these pages. */
export const isDisplaced = () => (storage.get(lastUser) ?? owner) !== owner

/** The records of the signed-in user; another's pages neither read nor change them. */
export const ownRecords = {
  get: <T>(key: string) => (isDisplaced() ? undefined : stored<T>(key)),
  set(key: string, record: unknown) {
    if (!isDisplaced()) storage.set(key, JSON.stringify(record))
  },
  remove(key: string) {
    if (!isDisplaced()) storage.remove(key)
  },
}

/** Lists that wait on the phone for the user who is signed in now. They outlast his login, and no other user sees them. */
export function userDrafts<T>() {
  const user = owner
  return {
    get: (key: string) => stored<T[]>(`${key}:${user}`) ?? [],
    set(key: string, items: readonly T[]) {
      if (items.length) storage.set(`${key}:${user}`, JSON.stringify(items))
      else storage.remove(`${key}:${user}`)
    },
  }
}
