import { usePage } from '../pages/pages'
import { alert } from '../platform/dialogs'
import { storage, stored } from '../platform/storage'
import { messageOf, rowsOf } from './answers'
import { useOffice, type Office } from './office'
import type { OfficeName } from './settings'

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

/** Reloads the sheet configuration. Nobody waits for it but the next page that resolves a flow. */
export function getsheetranscfg(office: Office): Promise<void> {
  reloading = office.newauth('getsheetranscfg').then((outcome) => {
    if (outcome.is === 'accepted') storeFlowList(rowsOf(outcome.answer))
    if (outcome.is === 'refused') void alert(messageOf(outcome.answer))
  })
  return reloading
}

/** Has the configuration read anew when the current page is left, in every page set or in one. */
export function reloadOnBack(only?: OfficeName) {
  const office = useOffice()
  if (!only || only === office.name) usePage().beforeBack(() => void getsheetranscfg(office))
}

/** The page that the sheet configuration gives a flow version; `isnew` tells whether it gives one. */
export async function checkOpenView(
  flowVersion: unknown,
  toDo: boolean,
): Promise<{ isnew: boolean; nurl: string }> {
  await reloading
  const list = stored<SheetTransCfg[]>('$flowlist')
  const row = Array.isArray(list) && list.find((row) => String(row.flowversionid) === String(flowVersion))
  if (!row) return { isnew: false, nurl: '' }
  return { isnew: true, nurl: (toDo ? row.appPagePathForAPPV : row.appPagePath) ?? '' }
}
