import { outParameters } from './answers'
import type { ApiClient } from './apiClient'
import { functionCall } from './procedures'

/** Allocates the next key of a column. Returns 0 on failure, and the caller must not save then. */
export async function GetPKID(api: ApiClient, column?: string): Promise<number> {
  const call = functionCall('getnewno', [['in_field_name', 'varchar', column]])
  const outcome = await api.newauth('funcnonequery_url', call)
  return outcome.is === 'accepted' ? Number(outParameters(outcome.answer).out_result) || 0 : 0
}
