/** App storage: texts under keys, which outlive the pages and are shared by all of them. */
export const storage = {
  get: (key: string) => localStorage.getItem(key),
  set: (key: string, text: string) => localStorage.setItem(key, text),
  remove: (key: string) => localStorage.removeItem(key),
}

/** The JSON value stored under a key; nothing when the key is missing, empty or unreadable. */
export function stored<T>(key: string): T | undefined {
  try {
    return (JSON.parse(storage.get(key) || 'null') as T | null) ?? undefined
  } catch {
    return undefined
  }
}
