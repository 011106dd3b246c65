import { loadSettings } from '../../core/settings'
import { storage, stored } from '../../platform/storage'

/** What the logins remember. Passwords are encrypted; without the installation's passphrase they are not kept. */

const passphrase = async () => (await loadSettings().catch(() => undefined))?.app.credential_passphrase

/** The encrypted text; an empty one when there is nothing to keep, or no passphrase. */
async function sealed(text: string): Promise<string> {
  const key = text && (await passphrase())
  return key ? (await import('./salted')).encrypt(text, key) : ''
}

async function opened(encrypted: string | null): Promise<string> {
  const key = encrypted && (await passphrase())
  return key ? (await import('./salted')).decrypt(encrypted, key) : ''
}

const names = { userName: 'savedu', password: 'savedp' } as const

export async function remember(credentials: Record<keyof typeof names, string>) {
  storage.set(names.userName, await sealed(credentials.userName))
  storage.set(names.password, await sealed(credentials.password))
}

export function forget() {
  storage.remove(names.userName)
  storage.remove(names.password)
}

export const remembersBoth = () => Object.values(names).every((name) => storage.get(name))

/** The remembered text; an empty one when there is none. */
export const remembered = (what: keyof typeof names) => opened(storage.get(names[what]))

/** The account that a page set's own login remembers: the name always, the password on request. */
interface Account {
  name: string
  pwd: string
}

export async function setAccount({ name, pwd }: Account) {
  const account = JSON.stringify({ name, pwd: await sealed(pwd) })
  storage.set('$account', account)
  storage.set('$newaccount', account)
}

export async function getAccount(): Promise<Account> {
  const { name = '', pwd = '' } = stored<Account>('$account') ?? {}
  return { name, pwd: await opened(pwd) }
}
