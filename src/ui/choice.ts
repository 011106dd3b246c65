/** The chosen keys after a tap on one of them, in the order of the taps. */
export function tapped<Key>(chosen: readonly Key[], key: Key, several?: boolean): Key[] {
  if (!several) return [key]
  return chosen.includes(key) ? chosen.filter((other) => other !== key) : [...chosen, key]
}
