/**
 * Of answers that overtake each other only that to the newest question counts.
 * Each call stands for a new question, and gives the test whether it still is the newest.
 */
export function newest(): () => () => boolean {
  let last = 0
  return () => {
    const own = ++last
    return () => own === last
  }
}
