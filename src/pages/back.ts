import { watch } from 'vue'
import { dismissDialog } from '../platform/dialogs'
import { onScreen } from '../platform/screen'
import { closePage, stack, type Page } from './pages'

let leaving = false
let afterBackHook: ((page: Page) => void) | undefined

/** Sets the hook that runs each time the user has gone back from a page. */
export function afterBack(hook: typeof afterBackHook) {
  afterBackHook = hook
}

/** Handles every back action: the header arrow, the phone's back key and the browser's back button. */
export async function goBack() {
  const page = stack.at(-1)
  if (dismissDialog() || !page || leaving) return
  leaving = true
  try {
    if (!(await page.confirmLeave())) return
    closePage(page)
    afterBackHook?.(page)
  } finally {
    leaving = false
  }
}

/** The stack index of the page that the current history entry belongs to. */
const depth = () => Number((history.state as { depth?: number } | null)?.depth ?? 0)

/** Whether a `history.go` of ours is under way. Until it ends the depth is stale, and a second one would overshoot. */
let traversing = false

function syncHistory() {
  if (traversing) return
  const wanted = Math.max(stack.length - 1, 0)
  for (let next = depth() + 1; next <= wanted; next++) history.pushState({ depth: next }, '')
  traversing = depth() > wanted
  if (traversing) history.go(wanted - depth())
}

/** Keeps one history entry for each page above the first, so that the browser's back button goes back a page. */
export function followHistory() {
  addEventListener('popstate', async () => {
    const byUser = !traversing
    traversing = false
    if (byUser && depth() < stack.length - 1) await goBack()
    syncHistory()
  })
  // Adding an entry is slow, so a new page is painted first.
  watch(
    () => stack.length,
    () => onScreen().then(syncHistory),
  )
}
