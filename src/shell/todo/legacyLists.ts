import { rowsOf, type Row } from '../../core/api/answers'
import { answerOf } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import { pagedList, type PagedList } from '../../ui/pagedList'
import { GetMyWFList, GetWaitReadInfos, type LoadFlag } from '../../workflow/legacyQueries'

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
  const answer = await answerOf(outcome)
  return answer && rowsOf<T>(answer)
}

/** A paged list whose next request depends on the rows already loaded. */
function legacyList(
  read: (loaded: readonly LegacyItem[], loadMore: LoadFlag) => Promise<LegacyItem[] | undefined>,
): PagedList<LegacyItem> {
  const list: PagedList<LegacyItem> = pagedList({
    size: pageSize,
    read: (index) =>
      read(
        list.pages.flatMap(({ rows }) => rows),
        index ? 1 : 0,
      ),
  })
  return list
}

/** The requests that wait for the user. Paging continues from the oldest one loaded. */
export const toDoList = () =>
  legacyList(async (loaded, loadMore) => {
    const [oldest = ''] = loaded.map(({ originalTime }) => originalTime).sort()
    return rowsIn(await GetMyWFList(oldest, pageSize, loadMore))
  })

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
  legacyList(async (loaded, loadMore) => {
    const loadedIds = new Set(loadMore ? loaded.map(({ appID }) => appID) : [])
    const rows = await rowsIn<Row>(await GetWaitReadInfos(loadedIds.size + pageSize, loadMore))
    return rows?.map(toItem).filter(({ appID }) => !loadedIds.has(appID))
  })
