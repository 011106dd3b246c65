import { shallowReactive } from 'vue'

export interface ListSource<T> {
  /** Reads one page, counted from 0; nothing when it could not be read, which the user has been told. */
  read(index: number): Promise<readonly T[] | undefined>
  /** The rows of a full page; without it the first page is the whole list. */
  size?: number
  /** Hears of rows that the list has taken. */
  taken?(rows: readonly T[], index: number): void
}

export interface RowPage<T> {
  /** The number of its first row in the list. */
  first: number
  rows: readonly T[]
}

/** A list that is read page by page. The newest request wins; the answers of older ones are dropped. */
export function pagedList<T>({ read, size, taken }: ListSource<T>) {
  let newest = 0
  let next = 0

  async function ask(what: 'reload' | 'more') {
    const run = ++newest
    const index = what === 'reload' ? 0 : next
    Object.assign(list, { busy: what, failed: undefined })
    const rows = await read(index)
    if (run !== newest) return
    list.busy = undefined
    if (!rows) {
      list.failed = what
      return
    }
    next = index + 1
    const kept = index ? list.pages : []
    const last = kept.at(-1)
    if (rows.length || !last) {
      list.pages = [...kept, { first: last ? last.first + last.rows.length : 1, rows }]
    }
    list.follows = size !== undefined && rows.length >= size
    taken?.(rows, index)
  }

  const list = shallowReactive({
    pages: [] as readonly RowPage<T>[],
    busy: undefined as 'reload' | 'more' | undefined,
    /** What could not be read. The rows read before stay. */
    failed: undefined as 'reload' | 'more' | undefined,
    /** Whether the latest page was full, so that more rows are to be expected. */
    follows: false,
    /** Whether there may be more than the first page. */
    hasPages: size !== undefined,
    reload: () => ask('reload'),
    async more() {
      if (!list.busy && size !== undefined) await ask('more')
    },
  })
  return list
}

export type PagedList<T> = ReturnType<typeof pagedList<T>>
