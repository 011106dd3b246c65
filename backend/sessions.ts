/*
 * Keeps the login tokens in memory, each with its person, its use and its end, so they last no
 * longer than the Sessions object. `signIn` and `renew` both lead to `open`, which issues one
 * access token and two download tokens. `personOf` turns a token back into its person.
 */
import { password } from './accounts'
import { refuse } from './answer'
import type { Person } from './firm/people'

const accessSeconds = 8 * 3600
const downloadSeconds = 7 * 24 * 3600

interface Pass {
  person: Person
  /** A download token opens files and renews the login, and nothing else. */
  use: 'access' | 'download'
  /**
   * In milliseconds, to be compared with Date.now().
   */
  ends: number
}

/** The tokens given out. */
export class Sessions {
  private readonly passes = new Map<string, Pass>()

  constructor(private readonly people: Person[]) {}

  /** The name is compared as it comes: the clients send it in upper case. */
  signIn(name: string, typed: string) {
    const person = this.people.find((person) => person.employee_no === name)
    // An unknown number and a wrong password get the same message, so the answer doesn't tell
    // which it was.
    if (!person || typed !== password) return refuse('工号或密码错误!')
    return this.open(person)
  }

  renew(token: string) {
    return this.open(this.personOf(token, 'download') ?? refuse('授权过期,请重新登录'))
  }

  personOf(token: string, use: Pass['use']): Person | undefined {
    const pass = this.passes.get(token)
    // The use must match as well as the time: `renew` asks for 'download', so an access token
    // can't renew a login.
    return pass?.use === use && pass.ends > Date.now() ? pass.person : undefined
  }

  private open(person: Person) {
    return {
      access_token: this.issue(person, 'access', accessSeconds),
      token_type: 'bearer',
      expires_in: accessSeconds,
      refresh_token: this.issue(person, 'download', downloadSeconds),
      token: this.issue(person, 'download', downloadSeconds),
      gwt: crypto.randomUUID(),
      gwrt: crypto.randomUUID(),
      userName: person.employee_no,
      '.expires': new Date(Date.now() + accessSeconds * 1000).toISOString(),
    }
  }

  private issue(person: Person, use: Pass['use'], seconds: number): string {
    const token = crypto.randomUUID()
    this.passes.set(token, { person, use, ends: Date.now() + seconds * 1000 })
    return token
  }
}
