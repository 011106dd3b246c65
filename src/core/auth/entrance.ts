import { watchEffect } from 'vue'
import { openPage, stack, type Page } from '../../pages/pages'
import { confirm, toast } from '../../platform/dialogs'
import { countLoss } from '../api/networkErrors'

export const launchPage = 'jqviews/xlogin'
/** The pages that sign users in: the app's own, and one of each page set. */
const logins = new Set([launchPage, 'views/Newlogin', 'views_wf2/Newlogin'])
export const isLogin = (path = '') => logins.has(path)

/** Opens the login on top, by preference the one that the user came by; the pages below keep their input. */
export function openLogin() {
  countLoss()
  if (isLogin(stack.at(-1)?.path)) return
  openPage(stack.find(({ path }) => isLogin(path))?.path ?? launchPage)
}

/** Reports an expired session and opens the login, for when only the password can renew it. */
export function leadToLogin() {
  toast('登录超时，请重新登录！')
  openLogin()
}

/**
 * Waits while a login page is on top, since a retry offered there could not work. `isDue` is checked again
 * after each login.
 */
export async function afterLogin(isDue = () => true) {
  let stop: (() => void) | undefined
  await new Promise<void>(
    (resolve) => (stop = watchEffect(() => !isLogin(stack.at(-1)?.path) && isDue() && resolve())),
  )
  stop?.()
}

/** Asks whether to repeat a lost request, once the user is signed in. Another user's login has closed the page. */
export async function confirmRetry(page: Page, question: string): Promise<boolean> {
  await afterLogin()
  return stack.includes(page) && confirm(question, '重试', '取消')
}

/** Closes every page but one login. */
export function closeUsersPages() {
  const login = [...stack].reverse().find(({ path }) => isLogin(path))
  stack.splice(0, stack.length, ...(login ? [login] : []))
}

/** After a login, returns to the interrupted page, or opens the main frame if there is none. */
export function enter(start: `${string}/main` = 'views/main') {
  const front = stack.at(-1)
  if (stack.length <= 1) openPage(start)
  else if (isLogin(front?.path)) front?.close()
}
