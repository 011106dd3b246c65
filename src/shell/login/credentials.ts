import { loadSettings } from '../../core/settings'
import { storage } from '../../platform/storage'

/** The user name and the password that the login remembers, encrypted under the installation's passphrase. */

const names = { userName: 'savedu', password: 'savedp' } as const

const passphrase = async () => (await loadSettings()).app.credential_passphrase

/** Remembers both. Without a passphrase nothing is kept. */
export async function remember(credentials: Record<keyof typeof names, string>) {
  const key = await passphrase()
  if (!key) return
  const { encrypt } = await import('./salted')
  storage.set(names.userName, encrypt(credentials.userName, key))
  storage.set(names.password, encrypt(credentials.password, key))
}

export function forget() {
  storage.remove(names.userName)
  storage.remove(names.password)
}

export const remembersBoth = () => Object.values(names).every((name) => storage.get(name))

/** The remembered text; an empty one when there is none. */
export async function remembered(what: keyof typeof names): Promise<string> {
  const encrypted = storage.get(names[what])
  const key = encrypted && (await passphrase())
  return key ? (await import('./salted')).decrypt(encrypted, key) : ''
}
