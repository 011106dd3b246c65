import { signedInUser } from '../../core/baseinfo'
import { getMyInfo, type FirstUser } from '../../core/firstserver'
import type { UserInfo } from '../../core/logins'
import type { Outcome } from '../../core/transport'
import type { Extras } from '../../pages/pages'
import type { Asked } from './definition'

type Source = (asked: Asked) => Promise<Outcome>

/** Rows that depend on a user are not asked for before the server has said who that is, once a page. */
const after =
  <User>(find: (asked: Asked) => Promise<User | undefined>) =>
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
export const ofUser = after<UserInfo>(({ office }) => signedInUser(office))

/** Rows of the signed-in user as the first generation's server knows him. */
export const ofFirstUser = after<FirstUser>(getMyInfo)
