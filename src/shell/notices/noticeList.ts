import { rowOf, rowsOf, type Answer, type Row } from '../../core/api/answers'
import type { Extras } from '../../pages/pages'
import { pagedList } from '../../ui/pagedList'

/** A notice as a list shows it. */
export interface ListedNotice {
  title: string
  date?: string
  isRead: boolean
  /** The page that shows it, and what that one is given. */
  opens: [path: string, extras: Extras]
  /** How many notices the whole list has. */
  total?: number
}

/** One page of notices; nothing when it could not be read. */
export type NoticeRows = Promise<readonly ListedNotice[] | undefined>

interface Source {
  /** Reads a page by the number under which the server knows it. */
  read(page: number): NoticeRows
  /** The notices of a full page; without it the first page is the whole list. */
  size?: number
  /** The server's number of a page, counted from 0 here. */
  page?(index: number): number
}

/** A list of notices that asks for no page beyond its last. */
export function noticeList({ read, size, page = (index) => index }: Source) {
  let total = 0
  return pagedList<ListedNotice>({
    size,
    async read(index) {
      const isBeyond = size && index && page(index) > Math.ceil(total / size)
      return isBeyond ? [] : read(page(index))
    },
    taken(notices, index) {
      if (!index) total = notices[0]?.total ?? 0
    },
  })
}

/** The kinds into which the firm sorts its notices. */
export interface MainType {
  id: string | number
  name: string
}

export const mainTypes = (answer: Answer) =>
  rowsOf<{ maintype_id: string | number; maintype_name: string }>(answer).map(
    ({ maintype_id: id, maintype_name: name }): MainType => ({ id, name }),
  )

/** A row of the portal's notices. */
export const portalNotice = (row: Row, opens: ListedNotice['opens']): ListedNotice => ({
  title: String(row.msg_title),
  date: String(row.make_date ?? ''),
  isRead: (row.isRead ?? row.isread) === true,
  opens,
  total: Number(row.totalcount),
})

/** The rows of an answer that tells their number apart from them; here each one carries it. */
export function countedRows(answer: Answer): Row[] {
  const { total, data } = rowOf(answer) ?? {}
  return rowsOf(data).map((row) => ({ ...row, totalcount: total }))
}
