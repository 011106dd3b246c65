import { password } from '../accounts'
import type { Person } from './people'
import { refuse } from './responses'

const accessSeconds = 8 * 3600
const downloadSeconds = 7 * 24 * 3600

/** The page sets' services and the legacy server each take only their own access tokens. */
type Access = 'access' | 'legacy'

/** Refresh tokens are per server too; those of the page sets also authorise downloads. */
const renewals = { access: 'download', legacy: 'legacyRenewal' } as const

interface Grant {
  person: Person
  use: Access | (typeof renewals)[Access]
  ends: number
}

/** Issues and checks tokens. */
export class Sessions {
  private readonly grants = new Map<string, Grant>()
  /** The passwords that their owners have changed. */
  private readonly passwords = new Map<Person, string>()

  constructor(private readonly people: Person[]) {}

  /** The name is compared as it comes: the clients send it in upper case. */
  signIn(name: string, typed: string, access: Access = 'access') {
    const person = this.people.find((person) => person.employee_no === name)
    if (!person || typed !== this.passwordOf(person)) return refuse('工号或密码错误!')
    return this.open(person, access)
  }

  renew(token: string, access: Access = 'access') {
    return this.open(this.personOf(token, renewals[access]) ?? refuse('授权过期,请重新登录'), access)
  }

  changePassword(person: Person, old: string, chosen: string): void {
    if (old !== this.passwordOf(person)) refuse('旧密码不正确！')
    this.setPassword(person, chosen)
  }

  setPassword(person: Person, chosen: string): void {
    this.passwords.set(person, chosen || refuse('新密码不能为空！'))
  }

  /** Whose access token a request carries in its header Authorization. */
  bearer(authorization = '', access: Access = 'access'): Person | undefined {
    return this.personOf(authorization.replace(/^bearer /i, ''), access)
  }

  personOf(token: string, use: Grant['use']): Person | undefined {
    const grant = this.grants.get(token)
    return grant?.use === use && grant.ends > Date.now() ? grant.person : undefined
  }

  private passwordOf = (person: Person) => this.passwords.get(person) ?? password

  private open(person: Person, access: Access) {
    return {
      access_token: this.issue(person, access, accessSeconds),
      token_type: 'bearer',
      expires_in: accessSeconds,
      refresh_token: this.issue(person, renewals[access], downloadSeconds),
      token: this.issue(person, renewals[access], downloadSeconds),
      gwt: crypto.randomUUID(),
      gwrt: crypto.randomUUID(),
      userName: person.employee_no,
      '.expires': new Date(Date.now() + accessSeconds * 1000).toISOString(),
    }
  }

  private issue(person: Person, use: Grant['use'], seconds: number): string {
    const token = crypto.randomUUID()
    this.grants.set(token, { person, use, ends: Date.now() + seconds * 1000 })
    return token
  }
}
