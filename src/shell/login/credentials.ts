import { loadSettings } from '../../core/settings'
import { storage, stored } from '../../platform/storage'

/** Saved credentials. Passwords are encrypted, and not saved at all if no passphrase is configured. */

const passphrase = async () => (await loadSettings().catch(() => undefined))?.app.credential_passphrase

/** Returns '' if the text is empty or there is no passphrase. */
async function encrypt(text: string): Promise<string> {
  const key = text && (await passphrase())
  return key ? (await import('./salted')).encrypt(text, key) : ''
}

async function decrypt(encrypted: string | null): Promise<string> {
  const key = encrypted && (await passphrase())
  return key ? (await import('./salted')).decrypt(encrypted, key) : ''
}

const storageKeys = { userName: 'savedu', password: 'savedp' } as const

export async function remember(credentials: Record<keyof typeof storageKeys, string>) {
  storage.set(storageKeys.userName, await encrypt(credentials.userName))
  storage.set(storageKeys.password, await encrypt(credentials.password))
}

export function forget() {
  storage.remove(storageKeys.userName)
  storage.remove(storageKeys.password)
}

export const remembersBoth = () => Object.values(storageKeys).every((name) => storage.get(name))

/** The saved value, or ''. */
export const remembered = (field: keyof typeof storageKeys) => decrypt(storage.get(storageKeys[field]))

/** The account saved by a page set's own login: always the name, the password only on request. */
interface Account {
  name: string
  pwd: string
}

export async function setAccount({ name, pwd }: Account) {
  const account = JSON.stringify({ name, pwd: await encrypt(pwd) })
  storage.set('$account', account)
  storage.set('$newaccount', account)
}

export async function getAccount(): Promise<Account> {
  const { name = '', pwd = '' } = stored<Account>('$account') ?? {}
  return { name, pwd: await decrypt(pwd) }
}
