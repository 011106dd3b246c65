import { watchEffect } from 'vue'
import { openPage, stack } from '../../pages/pages'
import { toast } from '../../platform/dialogs'

export const launchPage = 'jqviews/xlogin'
/** The pages that sign users in: the app's own, and one of each page set. */
const logins = new Set([launchPage, 'views/Newlogin', 'views_wf2/Newlogin'])
export const isLogin = (path = '') => logins.has(path)

/** Takes the user back to the login; the pages below keep what was typed. */
export function openLogin() {
  if (!isLogin(stack.at(-1)?.path)) openPage(launchPage)
}

/** The same for a user who needs a login that only his password can bring. */
export function leadToLogin() {
  toast('登录超时，请重新登录！')
  openLogin()
}

/** Waits while a login is in front: a question over it would offer a try that can't work. `isDue` is asked after each login. */
export async function afterLogin(isDue = () => true) {
  let stop: (() => void) | undefined
  await new Promise<void>(
    (goOn) => (stop = watchEffect(() => !isLogin(stack.at(-1)?.path) && isDue() && goOn())),
  )
  stop?.()
}

/** Closes every page but one login. */
export function closeUsersPages() {
  const login = [...stack].reverse().find(({ path }) => isLogin(path))
  stack.splice(0, stack.length, ...(login ? [login] : []))
}

/** After a login its user goes on where the login came in between, or starts at the main frame. */
export function enter(start: `${string}/main` = 'views/main') {
  const front = stack.at(-1)
  if (stack.length <= 1) openPage(start)
  else if (isLogin(front?.path)) front?.close()
}
