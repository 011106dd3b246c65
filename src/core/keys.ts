import { outParameters } from './answers'
import type { Office } from './office'

/** Draws the next key of a column; 0 when none was obtained, with which nothing may be written. */
export async function GetPKID(office: Office, column: string): Promise<number> {
  const outcome = await office.newauth('funcnonequery_url', {
    FuncName: 'getnewno',
    FucParms: [{ FieldName: 'in_field_name', DBType: 'varchar', FieldValue: column }],
  })
  return outcome.is === 'accepted' ? Number(outParameters(outcome.answer).out_result) || 0 : 0
}
