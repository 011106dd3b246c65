import { outParameters } from '../../../core/api/answers'
import { answerOrAlert } from '../../../core/api/apiClient'
import { callProcedure, rowsWhere } from '../../../core/api/queries'
import { confirm, during, toast } from '../../../platform/dialogs'
import { deleteAtOnce, type FlowForm } from '../../../workflow/steps'

/** The procedure may remove the record, so it must not run again when only the flow is left to delete. */
const attempts = new WeakMap<FlowForm, 'unconfirmed' | 'done'>()

/** Returns whether the record is gone, so that the flow may be deleted. */
async function deleteRecord(form: FlowForm, table: string): Promise<boolean> {
  const { api, model } = form
  const { buzPKID } = model.dataModel
  if (attempts.get(form) === 'done') return true
  if (attempts.get(form) === 'unconfirmed') {
    const left = await rowsWhere(api, table, [[`${table}_id`, '=', buzPKID, 'int']])
    if (!left?.length) return left !== undefined
  }
  attempts.set(form, 'unconfirmed')
  const outcome = await callProcedure(api, `pro_${table}_del`, [[`in_${table}_id`, 'int', buzPKID]])
  const answer = await answerOrAlert(outcome)
  if (!answer) return false
  const isDone = Number(outParameters(answer).out_result) === 1
  if (isDone) attempts.set(form, 'done')
  else toast('无法删除')
  return isDone
}

/** Deletes the record through its stored procedure, which can refuse, and then the flow. */
export const deleteByProcedure = (table: string) => async (form: FlowForm) => {
  if (!(await confirm('您确定删除吗?'))) return
  if (await during('流程处理中...', () => deleteRecord(form, table))) await deleteAtOnce(form, '办理成功！')
}
