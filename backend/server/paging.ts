/** One page of a list. Some lists count their pages from 0 and others from 1, so both ask for the first. */
export function pageOf<Item>(all: Item[], index: number, size: number) {
  const start = Math.max(index - 1, 0) * size
  return { total: all.length, data: all.slice(start, start + size) }
}
