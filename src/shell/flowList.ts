import { rowsOf } from '../core/api/answers'
import { answerTo } from '../core/sheets/access'
import { storeFlowList } from '../core/sheets/config'

/** Reads and stores the sheet configuration; tells whether it has come. */
export async function loadFlowList(
  url: 'wf_buzhelper_GetSheetTransCfg_url' | 'getsheetranscfg_url',
): Promise<boolean> {
  const answer = await answerTo(url)
  if (answer) storeFlowList(rowsOf(answer))
  return answer !== undefined
}
