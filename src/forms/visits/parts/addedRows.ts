import { alert } from '../../../platform/dialogs'
import type { KeyedList } from '../../../rows/rowList'

/** A list that shows only the rows which were added since its page was opened. */
export const addedOnly = (list: KeyedList): KeyedList => ({
  ...list,
  title: `${list.title}（本次新增）`,
  store(owner) {
    const rows = list.store(owner, list)
    /** The keys of the pre-existing rows, so that none is mistaken for an unconfirmed new row. */
    let older: unknown[] | undefined
    return {
      ...rows,
      list: async () => (older ? (await rows.list())?.filter((row) => !older?.includes(row[list.key])) : []),
      async add(row) {
        older ??= (await rows.list())?.map((row) => row[list.key])
        return older ? rows.add?.(row) : void alert('明细没有保存，请稍后重试')
      },
    }
  },
})
