import { isLogin, launchPage } from './core/auth/entrance'
import { getToken } from './core/auth/logins'
import { openPage, resolvePath } from './pages/pages'
import { reopenPages } from './pages/restart'

/** Opens the login. For a signed-in user an address such as /#/views/qelwcsq/Apply?flow_versionid=12 opens its page. */
export function openFirstPages(hash: string) {
  if (reopenPages()) return
  const [address = '', ...query] = hash.slice(1).split('?')
  const path = resolvePath(address)
  if (isLogin(path) || (path && getToken())) {
    openPage(address, Object.fromEntries(new URLSearchParams(query.join('?'))))
  } else openPage(launchPage)
}
