import { same, type Row, type Tables, type Value } from '../tables'

/** The punch records of an employee's appeal; none while its period is open. */
export function punchesOf(tables: Tables, { employee_id = null }: Row, from?: Value, to?: Value): Row[] {
  if (!from || !to) return []
  return tables.rows('oa_work_inout').filter((punch) => {
    const day = String(punch.work_date)
    return same(punch.employee_id ?? null, String(employee_id)) && day >= String(from) && day <= String(to)
  })
}

/** An attendance appeal lists the applicant's punch records of its period. */
export function attachPunches(appeal: Row, tables: Tables): void {
  const { kqssid = null, sskssj, ssjssj } = appeal
  for (const { oa_work_inout_id = null } of punchesOf(tables, appeal, sskssj, ssjssj)) {
    tables.insert('oa_work_kqjlss_dtl', 'oa_work_kqjlss_dtl_id', { kqssid, checkindata: oa_work_inout_id })
  }
}

/** A reimbursement claims the lines of its fee application, at first with the approved amounts. */
export function addClaimLines({ oa_fee_wipe_id = null, oa_fee_apply_id = null }: Row, tables: Tables): void {
  for (const line of tables.rows('oa_fee_apply_dtl')) {
    if (!same(line.oa_fee_apply_id ?? null, String(oa_fee_apply_id))) continue
    const { oa_fee_apply_dtl_id = null, cw_budget_dtl_id = null, km_name = '', mx_memo = '' } = line
    const { apply_je = 0, sp_je = 0 } = line
    tables.insert('oa_fee_wipe_dtl', 'oa_fee_wipe_dtl_id', {
      oa_fee_wipe_id,
      oa_fee_apply_dtl_id,
      cw_budget_dtl_id,
      km_name,
      apply_fee: apply_je,
      apply_wipe_je: sp_je,
      sp_wipe_je: sp_je,
      fact_hx_fee: sp_je,
      dtl_zy: mx_memo,
    })
  }
}
