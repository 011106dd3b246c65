/** Persistent key-value storage, shared by all pages. */
export const storage = {
  get: (key: string) => localStorage.getItem(key),
  set: (key: string, text: string) => localStorage.setItem(key, text),
  remove: (key: string) => localStorage.removeItem(key),
}

/** The JSON value stored under a key; undefined if it is missing, empty or invalid. */
export function stored<T>(key: string): T | undefined {
  try {
    return (JSON.parse(storage.get(key) || 'null') as T | null) ?? undefined
  } catch {
    return undefined
  }
}
