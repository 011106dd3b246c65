import { onUnmounted } from 'vue'

/** The longest gap between the taps of a double tap, in milliseconds, and their greatest distance, in pixels. */
const [doubleTapInterval, doubleTapDistance] = [400, 28]

/** The control that takes a tap, unless a page has opened over it since. */
function controlAt({ target }: Event) {
  const control = target instanceof Element ? (target.closest('label, button, a') ?? target) : undefined
  return control?.closest('[inert]') ? undefined : control
}

/**
 * Swallows the second tap of a double tap where it would hit what the first one has brought up or moved there: a dialog, the
 * page below, the next row. A control that is still under the finger takes both, but submits no form twice. So a control
 * that turns into another one needs another `key`.
 */
export function useTapGuard() {
  let last: { control?: Element; x: number; y: number } | undefined
  let timer: ReturnType<typeof setTimeout>
  let byMouse = false

  function onTap(tap: MouseEvent) {
    // Clicks from the keyboard or from code are never accidental double taps.
    if (!tap.detail) return
    const control = controlAt(tap)
    const { clientX: x, clientY: y } = tap
    // Mouse clicks are counted; taps aren't on every phone.
    const isSecond =
      last && Math.hypot(x - last.x, y - last.y) < doubleTapDistance && !(byMouse && tap.detail === 1)
    if (isSecond && (!control || control !== last?.control || control.matches('[type=submit]'))) {
      tap.preventDefault()
      tap.stopImmediatePropagation()
    } else if (tap.type === 'click') last = { control, x, y }
    clearTimeout(timer)
    timer = setTimeout(() => (last = undefined), doubleTapInterval)
  }

  const mounted = new AbortController()
  const options = { capture: true, signal: mounted.signal }
  addEventListener('pointerdown', ({ pointerType }) => (byMouse = pointerType === 'mouse'), options)
  // Without its mouse press, a swallowed tap moves no focus, so that the keyboard stays.
  addEventListener('mousedown', onTap, options)
  addEventListener('click', onTap, options)
  onUnmounted(() => mounted.abort())
}
