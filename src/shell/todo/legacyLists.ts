import { rowsOf, type Row } from '../../core/api/answers'
import { answerOrAlert } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import { pagedList } from '../../ui/pagedList'
import { GetMyWFList, GetWaitReadInfos } from '../../workflow/legacyQueries'

/** A legacy request in one of the user's lists. */
export interface LegacyItem {
  /** The flow instance, the business record and the flow type. */
  appID: string | number
  appOID: string | number
  appTID: string
  appTitle: string
  appUserName: string
  appType: string
  appBeginTime?: string
  /** Whether the approver may edit the request. */
  canEditPage?: boolean
  /** When it arrived. */
  originalTime?: string
}

const pageSize = 10

/** The rows of a response; shows the error if it was rejected. */
async function rowsIn<T>(outcome: Outcome): Promise<T[] | undefined> {
  const answer = await answerOrAlert(outcome)
  return answer && rowsOf<T>(answer)
}

/** The requests that wait for the user. */
export function toDoList() {
  /** The time of the oldest item loaded, from which paging continues. */
  let oldest = ''
  return pagedList<LegacyItem>({
    size: pageSize,
    read: async (index) => rowsIn(await GetMyWFList(oldest, pageSize, index ? 1 : 0)),
    taken(items, index) {
      const times = items.map(({ originalTime }) => originalTime)
      ;[oldest = ''] = (index ? [oldest, ...times] : times).sort()
    },
  })
}

const toItem = ({ appId, appO_Id, appTID, obj_Title, userName, orderType }: Row) =>
  ({
    appID: appId,
    appOID: appO_Id,
    appTID,
    appTitle: obj_Title,
    appUserName: userName,
    appType: orderType,
  }) as LegacyItem

/** The requests to read. The server always starts at the newest, so loading more requests a larger page. */
export const toReadList = () =>
  pagedList<LegacyItem>({
    size: pageSize,
    async read(index, before) {
      const ids = new Set(before.map(({ appID }) => appID))
      const rows = await rowsIn<Row>(await GetWaitReadInfos(ids.size + pageSize, index ? 1 : 0))
      return rows?.map(toItem).filter(({ appID }) => !ids.has(appID))
    },
  })
