import { same, type Row, type Tables } from '../tables'

/** An attendance appeal lists the applicant's punch records of its period. */
export function attachPunches(appeal: Row, tables: Tables): void {
  const { kqssid = null, sskssj, ssjssj, employee_id = null } = appeal
  if (!sskssj || !ssjssj) return
  const punches = tables.rows('oa_work_inout').filter((punch) => {
    const day = String(punch.work_date)
    return (
      same(punch.employee_id ?? null, String(employee_id)) && day >= String(sskssj) && day <= String(ssjssj)
    )
  })
  for (const { oa_work_inout_id = null } of punches) {
    tables.insert('oa_work_kqjlss_dtl', 'oa_work_kqjlss_dtl_id', { kqssid, checkindata: oa_work_inout_id })
  }
}
