/** One page of a list. Callers count from 0 or from 1, so both mean the first page. */
export function pageOf<Item>(all: Item[], index: number, size: number) {
  const start = Math.max(index - 1, 0) * size
  return { total: all.length, data: all.slice(start, start + size) }
}
