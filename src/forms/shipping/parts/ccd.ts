import { isAccepted, isRow, listOf, rowOf, type Answer, type Row } from '../../../core/api/answers'
import { callController } from '../../../core/legacy/server'
import { answerOf } from '../../../core/api/apiClient'
import type { Outcome } from '../../../core/api/transport'

export const has = (name: string) => (answer: unknown) => isRow(answer) && name in answer

/** The controller ccd and the shipping services answer bare objects and lists; only a refusal carries a flag. */
export const isNoRefusal = (answer: Answer) => !has('isSucceed')(answer) || isAccepted(answer)

/** Calls a member of ccd and puts its answer into the usual envelope. An answer without the `expected` field is no success. */
export async function ccd(member: string, data: Row, expected?: string): Promise<Outcome> {
  const accepts = expected ? has(expected) : isNoRefusal
  const outcome = await callController('ccd', member, data, { accepts })
  return outcome.is === 'accepted' ? { ...outcome, answer: { executedModel: outcome.answer } } : outcome
}

/** The object that a member answers; a refusal is shown. */
export async function ccdRow(member: string, data: Row, expected: string) {
  const answer = await answerOf(await ccd(member, data, expected))
  return answer && rowOf(answer)
}

/** The lines of a request; nothing when they were not to be had. */
export async function ccdLines(member: 'GetDingHuoDetails' | 'GetOAFhdFactMdInfoByID', in_sp_id: unknown) {
  const outcome = await ccd(member, { in_sp_id })
  return outcome.is === 'accepted' ? listOf(outcome.answer) : undefined
}

/** Adds a line, and gives it with its key. */
export async function addLine(member: string, line: Row, key: string) {
  const added = await ccdRow(member, line, 'result')
  return added && { ...line, [key]: added.result }
}

/** Columns of the approval document that no shipping request fills. */
export const unusedColumns = {
  in_flaw_add_lx_id: '',
  in_assistant_lx: '',
  In_sp_file_id: '',
  in_sp_file_lx: '',
  in_file_no: '',
  in_select_employeeid: '',
  in_select_employee: '',
  In_urgent_flag: '',
  in_secret_flag: '',
}
