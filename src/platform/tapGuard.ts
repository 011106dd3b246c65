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
 * page below, the next row. A control that is still under the finger takes both.
 */
export function useTapGuard() {
  let last: { control?: Element; x: number; y: number } | undefined
  let timer: ReturnType<typeof setTimeout>

  function onTap(tap: MouseEvent) {
    // Clicks from the keyboard or from code are never accidental double taps.
    if (!tap.detail) return
    const control = controlAt(tap)
    const { clientX: x, clientY: y } = tap
    if (
      last &&
      Math.hypot(x - last.x, y - last.y) < doubleTapDistance &&
      (!control || control !== last.control)
    ) {
      tap.preventDefault()
      tap.stopImmediatePropagation()
    } else if (tap.type === 'click') {
      last = { control, x, y }
      clearTimeout(timer)
      timer = setTimeout(() => (last = undefined), doubleTapInterval)
    }
  }

  const mounted = new AbortController()
  // Without its mouse press, a swallowed tap moves no focus, so that the keyboard stays.
  for (const type of ['mousedown', 'click'] as const)
    addEventListener(type, onTap, { capture: true, signal: mounted.signal })
  onUnmounted(() => mounted.abort())
}
