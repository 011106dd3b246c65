import { shallowReactive } from 'vue'
import { newest } from '../core/async/newest'

export interface ListSource<T> {
  /** Reads the page that follows a row, counted from 0; nothing when it could not be read, which the user has been told. */
  read(index: number, after?: T): Promise<readonly T[] | undefined>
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

/** A list begins anew, goes on, or reads again all that it shows. */
type Reading = 'reload' | 'more' | 'refresh'

const lengthOf = (pages: readonly RowPage<unknown>[]) => pages.reduce((sum, { rows }) => sum + rows.length, 0)

const extended = <T>(pages: readonly RowPage<T>[], rows: readonly T[]) =>
  rows.length ? [...pages, { first: lengthOf(pages) + 1, rows }] : pages

/** A list that is read page by page. The newest request wins; the answers of older ones are dropped. */
export function pagedList<T>({ read, size, taken }: ListSource<T>) {
  const question = newest()
  let next = 0

  /** Tells whether the list has taken the answer. */
  async function ask(what: Reading): Promise<boolean> {
    const isNewest = question()
    Object.assign(list, { busy: what, failed: undefined })
    const end = what === 'refresh' ? list.pages.length : 0
    let [pages, index] = what === 'more' ? [list.pages, next] : [[], 0]
    let follows: boolean
    do {
      const rows = await read(index, pages.at(-1)?.rows.at(-1))
      if (!isNewest()) return false
      if (!rows) {
        Object.assign(list, { busy: undefined, failed: what })
        return false
      }
      taken?.(rows, index)
      index++
      pages = extended(pages, rows)
      follows = size !== undefined && rows.length >= size
    } while (follows && index < end)
    next = index
    Object.assign(list, { busy: undefined, pages, follows })
    return true
  }

  const list = shallowReactive({
    pages: [] as readonly RowPage<T>[],
    busy: undefined as Reading | undefined,
    /** What could not be read. The rows read before stay. */
    failed: undefined as Reading | undefined,
    /** Whether the latest page was full, so that more rows are to be expected. */
    follows: false,
    /** Whether there may be more than the first page. */
    hasPages: size !== undefined,
    reload: () => ask('reload'),
    /** Follows a change on the server and keeps the user's place. A row known to be gone leaves at once. */
    refresh(gone?: T) {
      list.pages = list.pages
        .map(({ rows }) => rows.filter((row) => row !== gone))
        .reduce<readonly RowPage<T>[]>(extended, [])
      return ask('refresh')
    },
    async more() {
      // The server's pages have shifted; until they are read again the next one would skip a row.
      if (!list.busy && size !== undefined) await ask(list.failed === 'refresh' ? 'refresh' : 'more')
    },
  })
  return list
}

export type PagedList<T> = ReturnType<typeof pagedList<T>>
