import { rowsOf } from '../../core/answers'
import { firstAuthorization } from '../../core/firstserver'
import { theSettings, type OfficeName } from '../../core/settings'
import { send } from '../../core/transport'

const counts = { views: 'toDoListCount', views_wf2: 'unProessCount' } as const

/**
 * The number of waiting to-do items; nothing when it was not to be had, of which the user hears nothing.
 * This service knows its users by the login of the first generation's server.
 */
export async function GetunProessCount(set: OfficeName): Promise<number | undefined> {
  const authorization = await firstAuthorization({ quiet: true })
  if (!authorization) return undefined
  const { ts_wfapi_GetMyUnProcessCount_url: url } = theSettings()[set]
  const outcome = await send({ url, body: {}, authorization })
  if (outcome.is !== 'accepted') return undefined
  const row = [...rowsOf(outcome.answer)].reverse().find(({ processKey }) => processKey === '待办')
  return Number(row?.[counts[set]]) || 0
}
