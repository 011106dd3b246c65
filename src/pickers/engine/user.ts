import { signedInUser } from '../../core/api/baseInfo'
import { getMyInfo, type LegacyUser } from '../../core/legacy/server'
import type { UserInfo } from '../../core/auth/logins'
import type { Outcome } from '../../core/api/transport'
import type { Extras } from '../../pages/pages'
import type { PickerContext } from './definition'

type Source = (asked: PickerContext) => Promise<Outcome>

/** Rows that depend on a user are not asked for before the server has said who that is, once a page. */
const after =
  <User>(find: (asked: PickerContext) => Promise<User | undefined>) =>
  (source: (user: User) => Source): Source => {
    /** The users by their pages, which have their own extras each. */
    const users = new WeakMap<Extras, User>()
    return async (asked) => {
      const user = users.get(asked.extras) ?? (await find(asked))
      if (!user) return { is: 'lost', status: 0 }
      users.set(asked.extras, user)
      return source(user)(asked)
    }
  }

/** Rows of the signed-in user. */
export const ofUser = after<UserInfo>(({ api }) => signedInUser(api))

/** Rows of the signed-in user as the first generation's server knows him. */
export const ofLegacyUser = after<LegacyUser>(getMyInfo)
