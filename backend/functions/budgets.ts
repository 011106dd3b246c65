import type { Row, Tables } from '../tables'
import { serverFunction, type ServerFunction } from './function'

/** The lines of a department's budget whose subject contains a text. */
export const budgetLines = (tables: Tables, cw_budget_id: number, km_name: string): Row[] =>
  tables.select('cw_budget_dtl', [
    { FieldName: 'cw_budget_id', OP: '=', Value: cw_budget_id },
    { FieldName: 'km_name', OP: 'contains', Value: km_name },
  ])

/** What can still be spent. */
export const budgetFunctions: Record<string, ServerFunction> = {
  getcwbudgetdtlcanuseinfo: serverFunction(
    { in_cw_budget_id: 'int', in_km_name: 'varchar' },
    ({ in_cw_budget_id, in_km_name }, { tables }) => budgetLines(tables, in_cw_budget_id, in_km_name),
  ),
}
