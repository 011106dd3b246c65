import { newest } from '../../../core/async/newest'
import { ofColumns } from '../../../core/api/procedures'
import { rowsFrom, rowsWhere } from '../../../core/api/queries'
import { isEmpty } from '../../../core/utils/values'
import { alert } from '../../../platform/dialogs'
import type { RowOwner } from '../../engine'

type Claim = Pick<RowOwner, 'api' | 'record'>

/**
 * Loads the remaining balance of the claim's budget subject (科目), unless a newer one comes first: that of another
 * subject, or that after a change of the lines.
 */
export async function readBalance({ api, record }: Claim) {
  const { cw_budget_dtl_id } = record
  const lines = await rowsWhere(api, 'cw_budget_dtl', [['cw_budget_dtl_id', '=', cw_budget_dtl_id, 'int']])
  if (record.cw_budget_dtl_id !== cw_budget_dtl_id || !isEmpty(record.can_apply_je)) return
  if (lines?.[0]) record.can_apply_je = lines[0].can_apply_je
  else if (lines) await alert('无法获取当前科目的可使用数量(元),请联系系统管理员')
}

/** Returns a callback that reloads the balance after each change of the claim's lines. */
export function checkapplyfee({ api, record }: Claim) {
  const columns = { cw_budget_dtl_id: 'int', cw_budget_id: 'int', cw_period_id: 'int' } as const
  const beginRequest = newest()
  return async () => {
    const isNewest = beginRequest()
    const { cw_budget_dtl_id } = record
    const [balance] =
      (await rowsFrom(api, 'funclistquery_url', 'getcanapplyjebyid', ofColumns(columns, record))) ?? []
    if (balance && isNewest() && record.cw_budget_dtl_id === cw_budget_dtl_id)
      record.can_apply_je = balance.the_can_apply_je
  }
}
