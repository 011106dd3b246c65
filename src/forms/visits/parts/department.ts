import type { Row } from '../../../core/api/answers'
import type { TypeName } from '../../../core/api/procedures'
import { callFunction } from '../../../core/api/queries'
import { acceptedRow, acceptedRows } from '../../../core/api/transport'
import type { Form } from '../../engine'

/** What differs in a module's queries: its name for the integer type, and the endpoint for single-row functions. */
export interface QueryOptions {
  integer: TypeName
  url: 'funcsinglequery_url' | 'funclistquery_url'
}

/** Asks for the code that selects the rules for the visitor's department. Returns it, or how the request failed. */
export async function fetchDepartmentCode(
  { api, record }: Pick<Form, 'api' | 'record'>,
  { integer, url }: QueryOptions,
) {
  const outcome = await callFunction(api, url, 'getisyxbydepid', [['in_id', integer, record.employeeDeptID]])
  const code = Number((acceptedRow(outcome) ?? acceptedRows(outcome)[0])?.out_is ?? 0)
  if (outcome.is !== 'lost') record.out_is ||= code
  return outcome.is === 'accepted' ? code : outcome.is
}

const ofCodes =
  (...codes: number[]) =>
  ({ out_is }: Row) =>
    codes.includes(Number(out_is))

/** Medical departments (医学部) visit people, not shops: the client is required, and they scan no purchases. */
export const isMedical = ofCodes(1, 4, 5)
export const visitsForGoals = ofCodes(1)
export const typesTerminal = ofCodes(2, 3, 5)
export const typesClient = ofCodes(2, 4, 5)
