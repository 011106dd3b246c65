import { modelService, type LegacyCall } from '../../server/legacy/call'
import { add, recordOf, rowsOf, type Action, type RowList } from '../../server/legacy/module'
import { refuse } from '../../server/responses'
import { id, object, row, text } from '../../server/schema'
import { same, type Row, type Tables } from '../../server/tables'

export const claimLines: RowList = {
  table: 'oa_fee_wipe_dtl',
  key: 'oa_fee_wipe_dtl_id',
  parent: 'oa_fee_wipe_id',
}
export const payments: RowList = {
  table: 'oa_fee_wipe_pay_dtl',
  key: 'oa_fee_wipe_pay_id',
  parent: 'oa_fee_wipe_id',
}

/** A reimbursement claims the lines of its fee application, initially with the approved amounts. */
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

/** The status of a fee application whose money a reimbursement has claimed. */
const claimed = -1

/** The user's fee applications that are approved and not yet claimed. */
const claimable = ({ tables, user }: LegacyCall): Row[] =>
  tables.select('oa_fee_apply', [
    { FieldName: 'employee_id', OP: '=', Value: user.employee_id },
    { FieldName: 'approvestatus', OP: 'in', Value: '5,6' },
  ])

/** A new reimbursement claims the lines of its fee application. */
export const addReimbursement: Action = (body, call, module) => {
  const { oa_fee_apply_id = null } = row(body, 'dataModel')
  const offered = claimable(call).map((application) => String(application.oa_fee_apply_id))
  if (oa_fee_apply_id && !offered.includes(String(oa_fee_apply_id))) {
    refuse('相关流程不是您已审批、尚未报销的费用申请')
  }
  const saved = add(body, call, module)
  addClaimLines({ oa_fee_wipe_id: saved.buzPKID, oa_fee_apply_id }, call.tables)
  return saved
}

/** The money of a fee application is claimed once, by the first of its reimbursements that is sent. */
export function claimApplication({ oa_fee_apply_id }: Row, tables: Tables): void {
  if (!oa_fee_apply_id) return
  const application = tables.get('oa_fee_apply', 'oa_fee_apply_id', oa_fee_apply_id)
  if (application.approvestatus === claimed) refuse('相关的费用申请已经报销')
  application.approvestatus = claimed
}

/** The page knows only the fee application; its newest reimbursement is the one that was just saved. */
export const linesOfNewest: Action = (body, { tables, user }, { table, key }) => {
  const { oa_fee_apply_id } = object({ oa_fee_apply_id: text })(body, '请求')
  const reimbursement = tables
    .rows(table)
    .findLast(
      (record) =>
        record.employee_id === user.employee_id && same(record.oa_fee_apply_id ?? null, oa_fee_apply_id),
    )
  return reimbursement ? rowsOf(tables, claimLines, reimbursement[key]) : []
}

/** The header of a saved reimbursement stays as it is; only these two fields are written later. */
export const saveDeduction: Action = (body, call, module) => {
  const { deduct_je = '', use_memo = '', [module.key]: key } = row(body, 'dataModel')
  Object.assign(recordOf(call, module, key), { deduct_je, use_memo })
}

const approved = 2

export const claimableFlows = modelService(
  object({ workflowType: text, workflowStatus: id }),
  ({ workflowType, workflowStatus }, call) => {
    if (workflowStatus !== approved) refuse('只能查询已审批的流程')
    const keys = new Set(claimable(call).map(({ oa_fee_apply_id }) => oa_fee_apply_id))
    return call.tables
      .rows('oa_sp_v')
      .filter(({ sp_file_lx, sp_file_id }) => sp_file_lx === workflowType && keys.has(sp_file_id))
      .map(({ sp_file_id, sp_caption }) => ({ buzPKID: sp_file_id, in_sp_caption: sp_caption }))
  },
)
