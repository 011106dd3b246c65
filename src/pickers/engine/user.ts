import { signedInUser } from '../../core/api/baseInfo'
import { getMyInfo, type LegacyUser } from '../../core/legacy/server'
import type { UserInfo } from '../../core/auth/logins'
import type { Outcome } from '../../core/api/transport'
import type { Extras } from '../../pages/pages'
import type { PickerContext } from './definition'

type Source = (context: PickerContext) => Promise<Outcome>

/** Wraps a row source that needs the user, who is fetched first and cached per page. */
const withLoadedUser =
  <User>(loadUser: (context: PickerContext) => Promise<User | undefined>) =>
  (source: (user: User) => Source): Source => {
    /** Keyed by `extras`, since each open page has an object of its own. */
    const users = new WeakMap<Extras, User>()
    return async (context) => {
      const user = users.get(context.extras) ?? (await loadUser(context))
      if (!user) return { is: 'lost', status: 0 }
      users.set(context.extras, user)
      return source(user)(context)
    }
  }

/** A row source that depends on the signed-in user. */
export const withUser = withLoadedUser<UserInfo>(({ api }) => signedInUser(api))

/** The same with the legacy server's record of the user. */
export const withLegacyUser = withLoadedUser<LegacyUser>(getMyInfo)
