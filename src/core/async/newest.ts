/**
 * Guards against out-of-order responses. Call the returned function when a request starts; it returns a check
 * for whether that request is still the newest.
 */
export function newest(): () => () => boolean {
  let last = 0
  return () => {
    const id = ++last
    return () => id === last
  }
}
