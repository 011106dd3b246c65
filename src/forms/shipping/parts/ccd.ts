import { isAccepted, isRow, listOf, rowOf, type Answer, type Row } from '../../../core/api/answers'
import { callController } from '../../../core/legacy/server'
import { answerOrAlert } from '../../../core/api/apiClient'
import type { Outcome } from '../../../core/api/transport'

export const has = (name: string) => (answer: unknown) => isRow(answer) && name in answer

/** The `ccd` controller and the shipping services return bare objects and lists; only a refusal has a flag. */
export const isNoRefusal = (answer: Answer) => !has('isSucceed')(answer) || isAccepted(answer)

/**
 * Calls a `ccd` method and wraps its response in the usual envelope. Success requires the `expected` field.
 * Without one the response may be `null`, as for an empty list.
 */
export async function ccd(member: string, data: Row, expected?: string): Promise<Outcome> {
  const accepts = expected ? has(expected) : isNoRefusal
  const outcome = await callController('ccd', member, data, { accepts, allowsBlank: !expected })
  return outcome.is === 'accepted' ? { ...outcome, answer: { executedModel: outcome.answer } } : outcome
}

/** Returns the object that a method responds with. Shows an error on refusal. */
export async function ccdRow(member: string, data: Row, expected: string) {
  const answer = await answerOrAlert(await ccd(member, data, expected))
  return answer && rowOf(answer)
}

/** The lines of a request; undefined if they could not be loaded. */
export async function ccdLines(member: 'GetDingHuoDetails' | 'GetOAFhdFactMdInfoByID', in_sp_id: unknown) {
  const outcome = await ccd(member, { in_sp_id })
  return outcome.is === 'accepted' ? listOf(outcome.answer) : undefined
}

/** Adds a line and returns it with its new key. */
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
