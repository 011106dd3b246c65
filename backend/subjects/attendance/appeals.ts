import { recordOf, type Action } from '../../server/legacy/module'
import { refuse } from '../../server/responses'
import { id, object, text } from '../../server/schema'
import { same, type Row, type Tables, type Value } from '../../server/tables'

/** The punch records of an employee's appeal; none while its period is open. */
function punchesOf(tables: Tables, { employee_id = null }: Row, from?: Value, to?: Value): Row[] {
  if (!from || !to) return []
  return tables.rows('oa_work_inout').filter((punch) => {
    const day = String(punch.work_date)
    return same(punch.employee_id ?? null, String(employee_id)) && day >= String(from) && day <= String(to)
  })
}

/** An attendance appeal lists the applicant's punch records of its period, also after that has changed. */
export function attachPunches(appeal: Row, tables: Tables): void {
  const { kqssid = null, sskssj, ssjssj } = appeal
  tables.remove('oa_work_kqjlss_dtl', 'kqssid', Number(kqssid))
  for (const { oa_work_inout_id = null } of punchesOf(tables, appeal, sskssj, ssjssj)) {
    tables.insert('oa_work_kqjlss_dtl', 'oa_work_kqjlss_dtl_id', { kqssid, checkindata: oa_work_inout_id })
  }
}

/** The rows of an attendance appeal: the applicant's irregular punches in its period. */
export const appealedPunches: Action = (body, call, module) => {
  const appeal = recordOf(call, module, object({ kqssid: id })(body, '请求').kqssid)
  const punches = punchesOf(call.tables, appeal, appeal.SSKSSJ, appeal.SSJSSJ)
  const amiss = punches.filter(({ in_flag, out_flag }) => in_flag !== '正常' || out_flag !== '正常')
  return amiss.map((punch) => ({
    oa_work_inout_id: punch.oa_work_inout_id,
    workdate: punch.work_date,
    checkInStatus: punch.in_flag,
    checkOutStatus: punch.out_flag,
    report_memo: punch.report_memo,
  }))
}

export const explainPunch: Action = (body, { tables, user }) => {
  const { oa_work_inout_id, report_memo } = object({ oa_work_inout_id: id, report_memo: text })(body, '请求')
  const punch = tables.get('oa_work_inout', 'oa_work_inout_id', oa_work_inout_id)
  if (punch.employee_id !== user.employee_id) refuse('只能申诉本人的考勤记录')
  punch.report_memo = report_memo
}
