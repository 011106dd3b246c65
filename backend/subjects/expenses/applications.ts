/*
 * Puts approved fee applications where reimbursements look for them. An application is one header
 * with several lines, and listing it enters the header in two further tables that point back to it
 * by its key. The sample data go through the same listing function that takes a request, so both
 * end up in the same form.
 */
import { inDays, timeText } from '../../server/dates'
import { authorship, type Person } from '../../server/people'
import type { Row, Tables } from '../../server/tables'
import type { Instance } from '../../server/workflow/instance'

/** Approved fee applications by title: subject, applied and approved amount, and note of each line. */
const applications: Record<string, [string, number, number, string][]> = {
  杭州连锁门店推广费用申请: [
    ['陈列费', 3000, 3000, '感冒灵颗粒端架陈列'],
    ['会议费', 1800, 1500, '店员产品培训'],
  ],
  浙江省区订货会费用申请: [
    ['差旅费', 1260.5, 1260.5, '往返交通和住宿'],
    ['招待费', 900, 600, '客户工作餐'],
  ],
}

/** An approved application enters the lists from which a reimbursement chooses. */
export function listApproved(
  application: Row,
  tables: Tables,
  request: Pick<Instance, 'flow_title' | 'flow_fileno' | 'creator'>,
): void {
  // The same object is added, not a copy, so a later change to it shows in both tables.
  tables.rows('oa_fee_apply_union_v').push(application)
  tables.insert('oa_sp_v', 'oa_sp_id', {
    sp_caption: request.flow_title,
    sp_file_id: application.oa_fee_apply_id ?? null,
    sp_file_lx: '费用申请',
    makeman_name: request.creator.employee_name,
    flow_status_name: '结束',
    make_date: application.make_date ?? null,
    file_no: request.flow_fileno,
  })
}

/** Writes an employee's approved fee applications, whose money can be claimed. */
export function addFeeApplications(tables: Tables, applicant: Person): void {
  Object.entries(applications).forEach(([sp_caption, lines], at) => {
    // The first application is dated 20 days ago and the second 14.
    const make_date = timeText(inDays(-20 + at * 6))
    const application = tables.insert('oa_fee_apply', 'oa_fee_apply_id', {
      ...authorship(applicant),
      make_date,
      approvestatus: 6,
    })
    const { oa_fee_apply_id = null } = application
    // Needs the key that the insert above has given, since the second list stores it as
    // sp_file_id.
    listApproved(application, tables, { flow_title: sp_caption, flow_fileno: '', creator: applicant })
    for (const [km_name, apply_je, sp_je, mx_memo] of lines) {
      // With a quantity of 1 the unit price equals the amount applied for. The approved amount may
      // be lower, as with 1800 applied for and 1500 approved.
      const line = { oa_fee_apply_id, km_name, apply_num: 1, apply_dj: apply_je, apply_je, sp_je, mx_memo }
      tables.insert('oa_fee_apply_dtl', 'oa_fee_apply_dtl_id', line)
    }
  })
}
