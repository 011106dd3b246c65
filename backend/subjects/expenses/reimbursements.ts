/*
 * Defines the two writes behind a reimbursement: one procedure saves the header in `oa_fee_wipe`,
 * and one function edits a line that `addClaimLines` has already copied into `oa_fee_wipe_dtl`.
 * Amounts are declared as `fractionalInt` and ids as plain `int`.
 */
import { serverFunction } from '../../server/functions/function'
import { fractionalInt } from '../../server/functions/parameters'
import { tableProcedure } from '../../server/functions/tables'

export const saveReimbursement = tableProcedure('oa_fee_wipe', {
  in_oa_fee_apply_id: 'int',
  in_oa_fee_wipe_id: 'int',
  in_fee_wipe_no: 'varchar',
  in_wipe_class: 'varchar',
  in_employee_id: 'int',
  in_employee_no: 'varchar',
  in_employee_name: 'varchar',
  in_employee_stationid: 'int',
  in_employee_stationname: 'varchar',
  in_employee_deptid: 'int',
  in_employee_deptname: 'varchar',
  in_wipe_memo: 'varchar',
  in_deduct_je: fractionalInt,
})

/** Of a claimed line only the note and the amounts can be changed. */
export const editClaimLine = serverFunction(
  {
    in_oa_fee_wipe_dtl_id: 'int',
    in_oa_fee_wipe_id: 'int',
    in_oa_fee_apply_dtl_id: 'int',
    in_dtl_zy: 'varchar',
    in_cw_budget_dtl_id: 'int',
    in_km_name: 'varchar',
    in_apply_fee: fractionalInt,
    in_apply_wipe_je: fractionalInt,
    in_sp_wipe_je: fractionalInt,
    in_fact_hx_fee: fractionalInt,
  },
  ({ in_oa_fee_wipe_dtl_id, in_dtl_zy, in_apply_wipe_je, in_sp_wipe_je, in_fact_hx_fee }, { tables }) => {
    // The budget, the subject name and `in_apply_fee` are accepted but not written, so the line
    // keeps what was copied from the application. Nothing is stored afterwards: the edit relies on
    // `tables.get` handing out the stored row itself.
    Object.assign(tables.get('oa_fee_wipe_dtl', 'oa_fee_wipe_dtl_id', in_oa_fee_wipe_dtl_id), {
      dtl_zy: in_dtl_zy,
      apply_wipe_je: in_apply_wipe_je,
      sp_wipe_je: in_sp_wipe_je,
      fact_hx_fee: in_fact_hx_fee,
    })
    return { out_result: 1 }
  },
)
