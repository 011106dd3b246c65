import type { Parameters } from '../functions/function'
import { tableProcedure } from '../functions/tables'

/** A report that its applicant ends himself on its only page, with the procedure that writes it. */
export const ownReport = (table: string, folder: string, own: Parameters) => ({
  table,
  folder,
  pages: ['Apply', 'Apply'] as [string, string],
  save: tableProcedure(table, {
    [`in_${table}_id`]: 'int',
    in_dep_station_id: 'int',
    in_dep_station_memo: 'varchar',
    in_dep_id: 'int',
    in_dep_name: 'varchar',
    ...own,
    in_employee_id: 'int',
    in_employee_name: 'varchar',
    in_employee_no: 'varchar',
  }),
})
