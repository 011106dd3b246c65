import { rowOf, rowsOf, type Row } from '../../../core/api/answers'
import { functionCall, type TypeName } from '../../../core/api/procedures'
import type { Form } from '../../engine'

/** How a module asks the server: what it calls whole numbers, and at which address it gets a function's one row. */
export interface Asking {
  integer: TypeName
  url: 'funcsinglequery_url' | 'funclistquery_url'
}

/** The code by which the rules of the visitor's department go, or how the question for it has failed. */
export async function codeOf({ api, record }: Pick<Form, 'api' | 'record'>, { integer, url }: Asking) {
  const outcome = await api.newauth(
    url,
    functionCall('getisyxbydepid', [['in_id', integer, record.employeeDeptID]]),
  )
  if (outcome.is !== 'accepted') return outcome.is
  return Number((rowOf(outcome.answer) ?? rowsOf(outcome.answer)[0])?.out_is ?? 0)
}

const ofCodes =
  (...codes: number[]) =>
  ({ out_is }: Row) =>
    codes.includes(Number(out_is))

/** Medical departments (医学部) visit people, not shops: they must name their client and scan no purchases. */
export const isMedical = ofCodes(1, 4, 5)
export const visitsForGoals = ofCodes(1)
export const typesClient = ofCodes(2, 3, 5)
export const typesTerminal = ofCodes(2, 4, 5)
