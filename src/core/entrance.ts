import { openPage, stack } from '../pages/pages'
import { storage } from '../platform/storage'

export const launchPage = 'jqviews/xlogin'
/** The pages that sign users in: the app's own, and one of each page set. */
const logins = new Set([launchPage, 'views/Newlogin', 'views_wf2/Newlogin'])
export const isLogin = (path = '') => logins.has(path)

/** Who signed in last; the app may have been started anew since then. */
const lastUser = '$lastuser'

/** Takes the user back to the login; the pages below keep what was typed. */
export function openLogin() {
  if (!isLogin(stack.at(-1)?.path)) openPage(launchPage)
}

/** After a login its user goes on where the login came in between; anybody else starts at the main frame. */
export function enter(userName: string, start = 'views/main') {
  const goesOn = stack.length > 1 && storage.get(lastUser) === userName
  storage.set(lastUser, userName)
  if (goesOn) return stack.at(-1)?.close()
  // Only the login itself may lie below; a page that a link has opened may be somebody else's.
  stack.splice(isLogin(stack[0]?.path) ? 1 : 0)
  openPage(start)
}
