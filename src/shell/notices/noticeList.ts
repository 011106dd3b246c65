import { rowOf, rowsOf, type Answer, type Row } from '../../core/api/answers'
import type { Extras } from '../../pages/pages'
import { pagedList } from '../../ui/pagedList'

/** A notice as a list shows it. */
export interface ListedNotice {
  title: string
  date?: string
  isRead: boolean
  /** The arguments of `page.open` for this notice. */
  opens: [path: string, extras: Extras]
  /** How many notices the whole list has. */
  total?: number
}

/** One page of notices; undefined if it could not be loaded. */
export type NoticeRows = Promise<readonly ListedNotice[] | undefined>

interface Source {
  /** Fetches a page by the server's page number. */
  read(page: number): NoticeRows
  /** The page size; without it the first page is the whole list. */
  size?: number
  /** Maps a zero-based index to the server's page number. */
  page?(index: number): number
}

/** A paged list of notices that never requests a page past the last one. */
export function noticeList({ read, size, page = (index) => index }: Source) {
  let total = 0
  return pagedList<ListedNotice>({
    size,
    async read(index) {
      const isPastEnd = size && index && page(index) > Math.ceil(total / size)
      return isPastEnd ? [] : read(page(index))
    },
    taken(notices, index) {
      if (!index) total = notices[0]?.total ?? 0
    },
  })
}

/** A category of notices. */
export interface MainType {
  id: string | number
  name: string
}

/** Converts a portal row to a list entry. */
export const portalNotice = (row: Row, opens: ListedNotice['opens']): ListedNotice => ({
  title: String(row.msg_title),
  date: String(row.make_date ?? ''),
  isRead: (row.isRead ?? row.isread) === true,
  opens,
  total: Number(row.totalcount),
})

/** The rows of a `{ total, data }` response, with the total copied into each. */
export function countedRows(answer: Answer): Row[] {
  const { total, data } = rowOf(answer) ?? {}
  return rowsOf(data).map((row) => ({ ...row, totalcount: total }))
}
