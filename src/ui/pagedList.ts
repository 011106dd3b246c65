import { shallowReactive } from 'vue'
import { newest } from '../core/async/newest'

export interface ListSource<T> {
  /**
   * Fetches the page at `index` (from 0), which follows the rows `before`. On failure, reports it and returns
   * undefined.
   */
  read(index: number, before: readonly T[]): Promise<readonly T[] | undefined>
  /** The page size. Without it, the first page is the whole list. */
  size?: number
  /** Called with each loaded page, unless its request was superseded. */
  taken?(rows: readonly T[], index: number): void
}

export interface RowPage<T> {
  /** The number of its first row in the list. */
  first: number
  rows: readonly T[]
}

/** `reload` starts over, `more` appends a page, and `refresh` refetches all loaded pages. */
type Operation = 'reload' | 'more' | 'refresh'

const rowsOf = <T>(pages: readonly RowPage<T>[]) => pages.flatMap(({ rows }) => rows)

const appendPage = <T>(pages: readonly RowPage<T>[], rows: readonly T[]) =>
  rows.length ? [...pages, { first: rowsOf(pages).length + 1, rows }] : pages

/** A list that loads page by page. The newest request wins; responses to older ones are dropped. */
export function pagedList<T>({ read, size, taken }: ListSource<T>) {
  const startRequest = newest()
  let next = 0

  /** Returns false if the request failed or was superseded. */
  async function load(operation: Operation): Promise<boolean> {
    const isNewest = startRequest()
    Object.assign(list, { busy: operation, failed: undefined })
    const end = operation === 'refresh' ? list.pages.length : 0
    let [pages, index] = operation === 'more' ? [list.pages, next] : [[], 0]
    let follows: boolean
    do {
      const rows = await read(index, rowsOf(pages))
      if (!isNewest()) return false
      if (!rows) {
        Object.assign(list, { busy: undefined, failed: operation })
        return false
      }
      taken?.(rows, index)
      index++
      pages = appendPage(pages, rows)
      follows = size !== undefined && rows.length >= size
    } while (follows && index < end)
    next = index
    Object.assign(list, { busy: undefined, pages, follows })
    return true
  }

  const list = shallowReactive({
    pages: [] as readonly RowPage<T>[],
    busy: undefined as Operation | undefined,
    /** The operation that failed. The rows loaded before it remain. */
    failed: undefined as Operation | undefined,
    /** Whether the latest page was full, so that more rows are to be expected. */
    follows: false,
    /** Whether there may be more than the first page. */
    hasPages: size !== undefined,
    reload: () => load('reload'),
    /**
     * Refetches after a change on the server, keeping the user's place. A row passed as `gone` is removed at
     * once.
     */
    refresh(gone?: T) {
      list.pages = list.pages
        .map(({ rows }) => rows.filter((row) => row !== gone))
        .reduce<readonly RowPage<T>[]>(appendPage, [])
      return load('refresh')
    },
    async more() {
      if (list.busy || size === undefined) return
      // After a failed reload or refresh the next page could belong to another search, or skip a row.
      await load(!list.failed || list.failed === 'more' ? 'more' : 'refresh')
    },
  })
  return list
}

export type PagedList<T> = ReturnType<typeof pagedList<T>>

/** One of several lists behind tabs. */
export interface ListTab<T> {
  label: string
  list: PagedList<T>
  /** The text for an empty list. */
  empty: string
}
