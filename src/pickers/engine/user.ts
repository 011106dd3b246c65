import { signedInUser } from '../../core/baseinfo'
import { getMyInfo, type FirstUser } from '../../core/common'
import type { UserInfo } from '../../core/logins'
import type { Outcome } from '../../core/transport'
import type { Asked } from './definition'

type Source = (asked: Asked) => Promise<Outcome>

/** Rows that depend on a user are not asked for before the server has said who that is. */
const after =
  <User>(find: (asked: Asked) => Promise<User | undefined>) =>
  (source: (user: User) => Source): Source =>
  async (asked) => {
    const user = await find(asked)
    return user ? source(user)(asked) : { is: 'lost', status: 0 }
  }

/** Rows of the signed-in user. */
export const ofUser = after<UserInfo>(({ office }) => signedInUser(office))

/** Rows of the signed-in user as the first generation's server knows him. */
export const ofFirstUser = after<FirstUser>(getMyInfo)
