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
