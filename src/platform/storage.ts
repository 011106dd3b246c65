/** Values that the phone had no room for. They last until the app is closed. */
const unsaved = new Map<string, string>()

/** Persistent key-value storage, shared by all pages. */
export const storage = {
  get: (key: string) => localStorage.getItem(key) ?? unsaved.get(key) ?? null,
  /** Never throws. */
  set(key: string, text: string) {
    unsaved.delete(key)
    try {
      localStorage.setItem(key, text)
    } catch {
      // An older value, such as another user's login, must not come back with the next start.
      localStorage.removeItem(key)
      unsaved.set(key, text)
    }
  },
  remove(key: string) {
    unsaved.delete(key)
    localStorage.removeItem(key)
  },
}

/** The JSON value stored under a key; undefined if it is missing, empty or invalid. */
export function stored<T>(key: string): T | undefined {
  try {
    return (JSON.parse(storage.get(key) || 'null') as T | null) ?? undefined
  } catch {
    return undefined
  }
}
