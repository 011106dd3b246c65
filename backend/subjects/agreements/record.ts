/*
 * Defines where agreements are stored, how they are saved and when two of them conflict. The table
 * and key names are shared with the code that generates child rows, so both sides address the same
 * records. The overlap check reads rows that the save procedures have written and approval has
 * marked.
 */
import type { Parameters } from '../../server/functions/function'
import { tableProcedure } from '../../server/functions/tables'
import type { Row, Tables } from '../../server/tables'

export const table = 'oa_client_qy'
export const key = 'oa_client_qy_id'

const parameters: Parameters = {
  in_oa_client_qy_id: 'int',
  in_qy_class: 'varchar',
  in_dep_id: 'int',
  in_dep_name: 'varchar',
  in_employee_no: 'varchar',
  in_employee_name: 'varchar',
  in_dep_station_id: 'int',
  in_dep_station_name: 'varchar',
  in_client_id: 'int',
  in_client_name: 'varchar',
  in_client_address: 'varchar',
  in_client_fr: 'varchar',
  in_client_jy_area: 'varchar',
  in_client_id1: 'int',
  in_client_name1: 'varchar',
  in_client_address1: 'varchar',
  in_client_fr1: 'varchar',
  in_start_date: 'date',
  in_end_date: 'date',
  in_xs_zkl: 'int',
  in_pay_rq: 'varchar',
  in_pay_rq_id: 'int',
  in_pay_fs: 'varchar',
  in_client_qy_man: 'varchar',
  in_client_qy_man1: 'varchar',
  in_qy_rq: 'date',
  in_other_memo: 'varchar',
  in_bank_name: 'varchar',
  in_bank_no: 'varchar',
  in_tax_no: 'varchar',
  in_zx_xh: 'int',
  in_xs_zkl1: 'int',
}

export const saveContract = tableProcedure(table, parameters)
/**
 * Takes the contract's parameters plus two more; the spread copies the list, so contracts are not
 * affected.
 */
export const saveProposal = tableProcedure(table, {
  ...parameters,
  in_cp_ids: 'varchar',
  in_cp_names: 'varchar',
})

/** The qy_status of an agreement that was approved. */
export const inForce = 1

/** Rejects an agreement that overlaps one in force of the same kind and party. */
export function validateAgreement(own: Row, kind: string, tables: Tables): string | undefined {
  // Dates are compared as text, which needs year-first, zero-padded values. Both ends count: a
  // period ending 2024-12-31 overlaps one starting that day, but not one starting 2025-01-01.
  const overlaps = ({ start_date, end_date }: Row) =>
    String(start_date) <= String(own.end_date) && String(own.start_date) <= String(end_date)
  // Agreements still awaiting approval don't block. The party is matched by its exact name and not
  // by its id, so a changed spelling counts as another party.
  const other = tables
    .rows(table)
    .filter((row) => row !== own && row.qy_status === inForce && row.qy_class === kind)
    .find((row) => row.client_name === own.client_name && overlaps(row))
  // Without a conflict this returns undefined, which callers read as a pass.
  return other && `${other.client_name}已有${other.start_date}至${other.end_date}的${kind}，不能重复签订`
}
