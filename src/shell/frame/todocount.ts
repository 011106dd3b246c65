import { messageOf, rowsOf } from '../../core/answers'
import { usableToken } from '../../core/logins'
import { loadSettings, type OfficeName } from '../../core/settings'
import { send } from '../../core/transport'
import { toast } from '../../platform/dialogs'

const counts = { views: 'toDoListCount', views_wf2: 'unProessCount' } as const

/** The number of waiting to-do items; nothing when it was not to be had. A lost request is passed over in silence. */
export async function GetunProessCount(set: OfficeName): Promise<number | undefined> {
  const { ts_wfapi_GetMyUnProcessCount_url: url } = (await loadSettings())[set]
  const outcome = await send({ url, body: {}, authorization: `Bearer ${usableToken()}` })
  if (outcome.is === 'refused') toast(messageOf(outcome.answer, 'errorMsgTxt'))
  if (outcome.is !== 'accepted') return undefined
  const row = rowsOf(outcome.answer).findLast(({ processKey }) => processKey === '待办')
  return Number(row?.[counts[set]]) || 0
}
