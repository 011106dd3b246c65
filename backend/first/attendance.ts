/*
 * Lists the abnormal punches in an appeal's period and stores the user's explanation on one of
 * them, the two meeting in the punch's oa_work_inout_id and report_memo.
 */
import { refuse } from '../answer'
import { id, object, text } from '../shape'
import { punchesOf } from '../workflow/effects'
import { recordOf, type Member } from './module'

/** The rows of an attendance appeal: what was amiss with the applicant's punches of its period. */
export const appealedPunches: Member = (body, call, module) => {
  const appeal = recordOf(call, module, object({ kqssid: id })(body, '请求').kqssid)
  const punches = punchesOf(call.tables, appeal, appeal.SSKSSJ, appeal.SSJSSJ)
  // One abnormal end is enough: a late arrival with a normal sign-out is kept.
  const amiss = punches.filter(({ in_flag, out_flag }) => in_flag !== '正常' || out_flag !== '正常')
  return amiss.map((punch) => ({
    oa_work_inout_id: punch.oa_work_inout_id,
    workdate: punch.work_date,
    checkInStatus: punch.in_flag,
    checkOutStatus: punch.out_flag,
    report_memo: punch.report_memo,
  }))
}

export const explainPunch: Member = (body, { tables, user }) => {
  const { oa_work_inout_id, report_memo } = object({ oa_work_inout_id: id, report_memo: text })(body, '请求')
  const punch = tables.get('oa_work_inout', 'oa_work_inout_id', oa_work_inout_id)
  // Checked before the memo is set, so that a refused request leaves the row as it was.
  if (punch.employee_id !== user.employee_id) refuse('只能申诉本人的考勤记录')
  punch.report_memo = report_memo
}
