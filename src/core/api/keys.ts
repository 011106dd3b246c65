import { callProcedure } from './queries'
import { outParameters } from './answers'
import type { ApiClient } from './apiClient'

/** Allocates the next key of a column. Returns 0 on failure, and the caller must not save then. */
export async function GetPKID(api: ApiClient, column?: string): Promise<number> {
  const outcome = await callProcedure(api, 'getnewno', [['in_field_name', 'varchar', column]])
  return outcome.is === 'accepted' ? Number(outParameters(outcome.answer).out_result) || 0 : 0
}
