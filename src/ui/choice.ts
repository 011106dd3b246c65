/** The chosen keys after a tap on one of them, in the order of the taps. */
export function tapped<Key>(chosen: readonly Key[], key: Key, multiple?: boolean): Key[] {
  if (!multiple) return [key]
  return chosen.includes(key) ? chosen.filter((other) => other !== key) : [...chosen, key]
}
