import { messageOf, rowsOf } from '../../core/api/answers'
import { isUnconfirmed, send } from '../../core/api/transport'
import { oldSheetUrls } from '../../core/legacy/oldSheets'
import { legacyAuthorization } from '../../core/legacy/server'
import type { PageSetName } from '../../core/settings'
import { toast } from '../../platform/dialogs'

const counts = { views: 'toDoListCount', views_wf2: 'unProessCount' } as const

/**
 * The number of pending to-do items; undefined if it could not be loaded. Only a refusal is shown, unless
 * `quiet`. The service authenticates with the legacy login.
 */
export async function GetunProessCount(
  set: PageSetName,
  { quiet = false } = {},
): Promise<number | undefined> {
  const authorization = await legacyAuthorization({ quiet: true })
  if (!authorization) return undefined
  const { ts_wfapi_GetMyUnProcessCount_url: url } = oldSheetUrls()
  const outcome = await send({ url, body: {}, authorization })
  if (outcome.is === 'refused' && !quiet && !isUnconfirmed(outcome))
    toast(messageOf(outcome.answer, 'errorMsgTxt'))
  if (outcome.is !== 'accepted') return undefined
  const row = [...rowsOf(outcome.answer)].reverse().find(({ processKey }) => processKey === '待办')
  return Number(row?.[counts[set]]) || 0
}
