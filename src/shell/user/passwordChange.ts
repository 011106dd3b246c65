import { deferErrors } from '../../core/api/networkErrors'
import { setPassword } from '../../core/auth/logins'
import { during } from '../../platform/dialogs'

interface PasswordService<Failure extends object> {
  /** Sends the change; undefined if the response was lost. Any other failure has been shown. */
  send(old: string, chosen: string): Promise<boolean | Failure | undefined>
  /** Whether this is the user's password; undefined if the check fails. */
  verify(password: string): Promise<boolean | undefined>
}

/**
 * Returns a function that changes the password. If the response is lost, the new password is tried, because a
 * retry of a successful change would report the old one as wrong.
 */
export function passwordChange<Failure extends object>({ send, verify }: PasswordService<Failure>) {
  /** The new password of the last change, if it is unknown whether that has succeeded. */
  let unconfirmed: string | undefined

  return async (old: string, chosen: string): Promise<boolean | Failure> => {
    async function change() {
      if (chosen === unconfirmed && (await verify(chosen))) return true
      const result = (await send(old, chosen)) ?? (await verify(chosen))
      if (result === undefined) unconfirmed = chosen
      return result
    }
    const result = await during('', () => deferErrors(change))
    if (result === true) setPassword(chosen)
    return result ?? false
  }
}
