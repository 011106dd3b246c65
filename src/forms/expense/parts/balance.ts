import { rowsOf } from '../../../core/answers'
import { accepted, answerOf } from '../../../core/office'
import { functionCall, ofColumns } from '../../../core/procedures'
import { alert } from '../../../platform/dialogs'
import type { RequestForm } from '../../engine/form'

type Claim = Pick<RequestForm, 'office' | 'request'>

/** Reads what the subject of an opened claim can still pay. */
export async function readBalance({ office, request }: Claim) {
  const { cw_budget_dtl_id: Value } = request
  const outcome = await office.newauth('listquery_url', {
    TableName: 'cw_budget_dtl',
    SQLQueryFields: [{ FieldName: 'cw_budget_dtl_id', OP: '=', Value, FieldType: 'int' }],
  })
  const answer = await answerOf(outcome, { first: 'errorMsgTxt' })
  if (!answer) return
  const [line] = rowsOf(answer)
  if (!line) return alert('无法获取当前科目的可使用数量(元),请联系系统管理员')
  request.can_apply_je = line.can_apply_je
}

/** Reads it again after each change of the claim's lines; only the newest answer counts. */
export function checkapplyfee({ office, request }: Claim) {
  const columns = { cw_budget_dtl_id: 'int', cw_budget_id: 'int', cw_period_id: 'int' } as const
  let newest = 0
  return async () => {
    const run = ++newest
    const outcome = await office.newauth(
      'funclistquery_url',
      functionCall('getcanapplyjebyid', ofColumns(columns, request)),
    )
    if (run !== newest || !(await accepted(outcome, { first: 'errorMsgTxt' }))) return
    const [balance] = outcome.is === 'accepted' ? rowsOf(outcome.answer) : []
    if (balance) request.can_apply_je = balance.the_can_apply_je
  }
}
