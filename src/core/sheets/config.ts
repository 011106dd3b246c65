import { storage, stored } from '../../platform/storage'
import { rowsOf, type Answer } from '../api/answers'
import { waitBriefly } from '../async/concurrency'
import type { ApiClient } from '../api/apiClient'

/** For a flow version whose form has moved: the page to open instead. */
interface SheetTransCfg {
  flowversionid: string | number
  /** For starting or viewing a request. */
  appPagePath?: string
  /** For approving a to-do item. */
  appPagePathForAPPV?: string
}

export const clearFlowList = () => storage.set('$flowlist', '[]')

let reloading: Promise<unknown> = Promise.resolve()
/** Requests are numbered. A late answer replaces none of a newer request, but stands in for one that got lost. */
let [lastRequest, storedRequest] = [0, 0]

/** Stores the sheet configuration that a request fetches; returns whether it has loaded. */
export function storeFlowList(request: Promise<Answer | undefined>): Promise<boolean> {
  const number = ++lastRequest
  const loading = request.then((answer) => {
    if (answer && number > storedRequest) {
      storedRequest = number
      storage.set('$flowlist', JSON.stringify(rowsOf(answer)))
    }
    return answer !== undefined
  })
  reloading = loading
  return loading
}

/** Reloads the sheet configuration. Only `checkOpenView` waits for it. */
export const getsheetranscfg = (api: ApiClient) => storeFlowList(api.answerTo('getsheetranscfg'))

/** Looks up the page configured for a flow version; `isnew` is whether there is one. */
export async function checkOpenView(
  flowVersion: unknown,
  toDo: boolean,
): Promise<{ isnew: boolean; nurl: string }> {
  // On a slow network, fall back to the stored list.
  await waitBriefly(reloading)
  const list = stored<SheetTransCfg[]>('$flowlist')
  const row = Array.isArray(list) && list.find((row) => String(row.flowversionid) === String(flowVersion))
  if (!row) return { isnew: false, nurl: '' }
  return { isnew: true, nurl: (toDo ? row.appPagePathForAPPV : row.appPagePath) ?? '' }
}
