import { deferErrors } from '../../core/api/networkErrors'
import { setPassword } from '../../core/auth/logins'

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
  /** The new password of a change that may have succeeded. */
  let unconfirmed: string | undefined

  return async (old: string, chosen: string): Promise<boolean | Failure> => {
    const result = await deferErrors(async () => {
      const earlier = unconfirmed
      const wasChanged = earlier !== undefined && (await verify(earlier))
      if (wasChanged === undefined || (wasChanged && earlier === chosen)) return wasChanged
      unconfirmed = chosen
      return (await send(wasChanged ? earlier! : old, chosen)) ?? verify(chosen)
    })
    if (result !== undefined) unconfirmed = undefined
    if (result === true) setPassword(chosen)
    return result ?? false
  }
}
