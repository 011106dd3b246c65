import { rowsOf, type Row } from '../../core/api/answers'
import { answerOf } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import { pagedList, type PagedList } from '../../ui/pagedList'
import { GetMyWFList, GetWaitReadInfos, type LoadFlag } from '../../workflow/legacyQueries'

/** A request of the first generation in one of the user's lists. */
export interface LegacyItem {
  /** The flow instance, the business record and the flow type. */
  appID: string | number
  appOID: string | number
  appTID: string
  appTitle: string
  appUserName: string
  appType: string
  appBeginTime?: string
  /** Whether its handler may change the request. */
  canEditPage?: boolean
  /** When it arrived. */
  originalTime?: string
}

export const legacyPageSize = 10

/** The rows of an answer; a refusal is shown. */
async function rowsIn<T>(outcome: Outcome): Promise<T[] | undefined> {
  const answer = await answerOf(outcome)
  return answer && rowsOf<T>(answer)
}

/** A list that is read on with a view to what it shows. */
function legacyList(
  read: (shown: readonly LegacyItem[], goesOn: LoadFlag) => Promise<LegacyItem[] | undefined>,
): PagedList<LegacyItem> {
  const list: PagedList<LegacyItem> = pagedList({
    size: legacyPageSize,
    read: (index) =>
      read(
        list.pages.flatMap(({ rows }) => rows),
        index ? 1 : 0,
      ),
  })
  return list
}

/** The requests that wait for the user. The engine goes on from the oldest one shown. */
export const toDoList = () =>
  legacyList(async (shown, goesOn) => {
    const [oldest = ''] = shown.map(({ originalTime }) => originalTime).sort()
    return rowsIn(await GetMyWFList(oldest, legacyPageSize, goesOn))
  })

const toRead = ({ appId, appO_Id, appTID, obj_Title, userName, orderType }: Row) =>
  ({
    appID: appId,
    appOID: appO_Id,
    appTID,
    appTitle: obj_Title,
    appUserName: userName,
    appType: orderType,
  }) as LegacyItem

/** The requests that the user is to read. The engine always begins with the newest, so that more take a larger page. */
export const toReadList = () =>
  legacyList(async (shown, goesOn) => {
    const known = new Set(goesOn ? shown.map(({ appID }) => appID) : [])
    const rows = await rowsIn<Row>(await GetWaitReadInfos(known.size + legacyPageSize, goesOn))
    return rows?.map(toRead).filter(({ appID }) => !known.has(appID))
  })
