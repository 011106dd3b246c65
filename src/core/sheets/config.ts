import { alert } from '../../platform/dialogs'
import { storage, stored } from '../../platform/storage'
import { messageOf, rowsOf } from '../api/answers'
import { newest } from '../async/newest'
import { waitBriefly } from '../async/once'
import type { ApiClient } from '../api/apiClient'

/** For a flow version whose form has moved: the page to open instead. */
interface SheetTransCfg {
  flowversionid: string | number
  /** For starting or viewing a request. */
  appPagePath?: string
  /** For approving a to-do item. */
  appPagePathForAPPV?: string
}

export const storeFlowList = (rows: unknown) => storage.set('$flowlist', JSON.stringify(rows))

let reloading: Promise<void> = Promise.resolve()
const startRequest = newest()

/** Reloads the sheet configuration. Only `checkOpenView` waits for it. */
export function getsheetranscfg(api: ApiClient): Promise<void> {
  const isNewest = startRequest()
  reloading = api.newauth('getsheetranscfg').then((outcome) => {
    if (!isNewest()) return
    if (outcome.is === 'accepted') storeFlowList(rowsOf(outcome.answer))
    if (outcome.is === 'refused') void alert(messageOf(outcome.answer))
  })
  return reloading
}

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
