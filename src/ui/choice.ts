/** The chosen keys after a tap on one of them, in the order of the taps. */
export function tapped<Key>(chosen: readonly Key[], key: Key, multiple?: boolean): Key[] {
  if (!multiple) return [key]
  return chosen.includes(key) ? chosen.filter((other) => other !== key) : [...chosen, key]
}

/** The chosen keys after a filter has changed which rows are listed: a single choice goes with its row. */
export function stillChosen<Key>(
  chosen: readonly Key[],
  rows: readonly { key: Key }[],
  multiple: boolean,
): Key[] {
  return chosen.filter((key) => multiple || rows.some((row) => row.key === key))
}
