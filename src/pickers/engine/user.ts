import { signedInUser } from '../../core/api/baseInfo'
import { getMyInfo } from '../../core/legacy/server'
import type { Outcome } from '../../core/api/transport'
import type { Page } from '../../pages/pages'
import type { PickerContext } from './definition'

type Source = (context: PickerContext) => Promise<Outcome>

/** Adds the user to the state of a row source. They are fetched once per page. */
const withLoadedUser =
  (loadUser: (context: PickerContext) => Promise<object | undefined>) =>
  (source: Source): Source => {
    const users = new WeakMap<Page, object>()
    return async (context) => {
      const user = users.get(context.page) ?? (await loadUser(context))
      if (!user) return { is: 'lost', status: 0 }
      users.set(context.page, user)
      return source({ ...context, state: { ...context.state, ...user } })
    }
  }

/** A row source that depends on the signed-in user. */
export const withUser = withLoadedUser(({ api }) => signedInUser(api))

/** The same with the legacy server's record of the user. */
export const withLegacyUser = withLoadedUser(getMyInfo)
