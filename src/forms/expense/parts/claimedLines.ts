/*
 * Defines the list of claim lines, in which a user can edit the claimed amount and the summary. An
 * edit passes the check against the applied amount, then goes to a stored procedure together with
 * the two amounts derived from it. The store offers only list and update, since the lines come
 * from the server.
 */
import { ofColumns } from '../../../core/api/procedures'
import { runProcedure } from '../../../core/api/queries'
import { alert } from '../../../platform/dialogs'
import { listRows, number, rowList, display, text } from '../../engine'

const columns = {
  oa_fee_wipe_dtl_id: 'integer',
  oa_fee_wipe_id: 'integer',
  oa_fee_apply_dtl_id: 'integer',
  dtl_zy: 'varchar',
  cw_budget_dtl_id: 'integer',
  km_name: 'varchar',
  apply_fee: 'integer',
  apply_wipe_je: 'integer',
  sp_wipe_je: 'integer',
  fact_hx_fee: 'integer',
} as const

/** The amount claimed from each line of the fee application. The server creates these with the reimbursement. */
export const baoxiaolist = rowList({
  title: '报销明细',
  table: 'oa_fee_wipe_dtl',
  fields: {
    km_name: display('科目名称'),
    apply_fee: display('申请数量(元)'),
    apply_wipe_je: number('申请核销数量(元)'),
    // The approved and written-off amounts are copied from the claimed amount.
    sp_wipe_je: display('批准核销数量(元)'),
    fact_hx_fee: display('实际核销数量(元)'),
    dtl_zy: text('摘要'),
  },
  checks: [
    ({ apply_fee, apply_wipe_je }) =>
      Number(apply_fee) < Number(apply_wipe_je) &&
      `申请核销数量(元)[${apply_wipe_je}]不能大于申请数量(元)[${apply_fee}]`,
  ],
  updateChecks: true,
  store: (form, list) => ({
    list: () => listRows(form, list, { parent: 'oa_fee_wipe_id' }),
    // The claimed amount overwrites the approved and written-off amounts: a line with 80 claimed
    // of 100 is sent with 80 in all three. The copy leaves the row passed in unchanged, and it is
    // returned only if the procedure succeeds; otherwise the result is undefined.
    async update(row) {
      const { apply_wipe_je } = row
      const changed = {
        ...row,
        oa_fee_wipe_id: form.key(),
        sp_wipe_je: apply_wipe_je,
        fact_hx_fee: apply_wipe_je,
      }
      const isDone = await runProcedure(form.api, 'pro_oa_fee_wipe_dtl_edit', ofColumns(columns, changed))
      if (!isDone) return
      // The message is left out while the form is busy, and it isn't awaited, so the changed row
      // is returned without waiting for it to be closed.
      if (!form.busy?.value) void alert('保存成功')
      return changed
    },
  }),
})
