import { rowsOf } from '../../core/api/answers'
import { legacyAuthorization } from '../../core/legacy/server'
import { getSettings, type PageSetName } from '../../core/settings'
import { send } from '../../core/api/transport'

const counts = { views: 'toDoListCount', views_wf2: 'unProessCount' } as const

/**
 * The number of waiting to-do items; nothing when it was not to be had, of which the user hears nothing.
 * This service knows its users by the login of the first generation's server.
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
