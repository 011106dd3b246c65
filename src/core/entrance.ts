import { openPage, stack } from '../pages/pages'

const loginPage = 'jqviews/xlogin'
let signedIn: string | undefined

/** Takes the user back to the login; the pages below keep what was typed. */
export function openLogin() {
  if (stack.at(-1)?.path !== loginPage) openPage(loginPage)
}

/** After a login its user goes on where the login came in between; anybody else starts at the main frame. */
export function enter(userName: string, start = 'views/main') {
  const goesOn = stack.length > 1 && signedIn === userName
  signedIn = userName
  if (goesOn) return stack.at(-1)?.close()
  // Only the login itself may lie below; a page that a link has opened may be somebody else's.
  stack.splice(stack[0]?.path === loginPage ? 1 : 0)
  openPage(start)
}
