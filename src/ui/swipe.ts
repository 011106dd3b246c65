/** The finger's way, in pixels, from which a movement counts as a swipe. */
const minDistance = 60

/** Whether something between the touched element and the page moves sideways itself. */
function isTaken(target: Element, page: Element): boolean {
  if (target.closest('input:read-write, textarea:read-write, canvas, .van-popup, .van-overlay')) return true
  if (target.closest('.van-swipe-cell')?.querySelector('.van-swipe-cell__left')) return true
  for (let element: Element | null = target; element && element !== page; element = element.parentElement) {
    const isScrollable = element.scrollWidth > element.clientWidth + 1
    if (isScrollable && /auto|scroll/.test(getComputedStyle(element).overflowX)) return true
  }
  return false
}

/** Calls `onSwipe` with 1 for a swipe to the left over the page, and -1 for one to the right. Returns a function that stops it. */
export function onSidewaysSwipe(page: HTMLElement, onSwipe: (direction: 1 | -1) => void): () => void {
  let start: Touch | undefined

  function begin({ touches }: TouchEvent) {
    start = touches.length === 1 ? touches[0] : undefined
  }
  function end({ changedTouches: [touch], target }: TouchEvent) {
    if (!start || !touch) return
    const [x, y] = [touch.clientX - start.clientX, touch.clientY - start.clientY]
    start = undefined
    const isSideways = Math.abs(x) > Math.max(minDistance, 2 * Math.abs(y))
    // This check measures the page, so it is left to real swipes. The target is still where the touch began.
    if (isSideways && !isTaken(target as Element, page)) onSwipe(x < 0 ? 1 : -1)
  }
  page.addEventListener('touchstart', begin, { passive: true })
  page.addEventListener('touchend', end, { passive: true })
  return () => {
    page.removeEventListener('touchstart', begin)
    page.removeEventListener('touchend', end)
  }
}
