import { rowsOf } from '../core/answers'
import { answerTo } from '../core/sheetaccess'
import { storeFlowList } from '../core/sheetconfig'

/** Reads and stores the sheet configuration; tells whether it has come. */
export async function loadFlowList(
  url: 'wf_buzhelper_GetSheetTransCfg_url' | 'getsheetranscfg_url',
): Promise<boolean> {
  const answer = await answerTo(url)
  if (answer) storeFlowList(rowsOf(answer))
  return answer !== undefined
}
