import { outParameters } from './answers'
import type { ApiClient } from './apiClient'
import { functionCall } from './procedures'

/** Draws the next key of a column; 0 when none was obtained, with which nothing may be written. */
export async function GetPKID(api: ApiClient, column?: string): Promise<number> {
  const call = functionCall('getnewno', [['in_field_name', 'varchar', column]])
  const outcome = await api.newauth('funcnonequery_url', call)
  return outcome.is === 'accepted' ? Number(outParameters(outcome.answer).out_result) || 0 : 0
}
