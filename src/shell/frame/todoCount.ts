import { rowsOf } from '../../core/api/answers'
import { legacyAuthorization } from '../../core/legacy/server'
import { getSettings, type PageSetName } from '../../core/settings'
import { send } from '../../core/api/transport'

const counts = { views: 'toDoListCount', views_wf2: 'unProessCount' } as const

/**
 * The number of pending to-do items; undefined, with no error shown, if it could not be loaded. The service
 * authenticates with the legacy login.
 */
export async function GetunProessCount(set: PageSetName): Promise<number | undefined> {
  const authorization = await legacyAuthorization({ quiet: true })
  if (!authorization) return undefined
  const { ts_wfapi_GetMyUnProcessCount_url: url } = getSettings()[set]
  const outcome = await send({ url, body: {}, authorization })
  if (outcome.is !== 'accepted') return undefined
  const row = [...rowsOf(outcome.answer)].reverse().find(({ processKey }) => processKey === '待办')
  return Number(row?.[counts[set]]) || 0
}
