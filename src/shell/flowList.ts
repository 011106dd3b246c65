import { rowsOf } from '../core/api/answers'
import { answerTo } from '../core/sheets/access'
import { storeFlowList } from '../core/sheets/config'

/** Fetches and stores the sheet configuration; returns whether it has loaded. */
export async function loadFlowList(
  url: 'wf_buzhelper_GetSheetTransCfg_url' | 'getsheetranscfg_url',
): Promise<boolean> {
  const answer = await answerTo(url)
  if (answer) storeFlowList(rowsOf(answer))
  return answer !== undefined
}
