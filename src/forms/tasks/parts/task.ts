import { listOf, type Row } from '../../../core/api/answers'
import { accepted, type ApiClient } from '../../../core/api/apiClient'
import { functionCall, ofColumns, type Parameter } from '../../../core/api/procedures'
import type { Outcome } from '../../../core/api/transport'
import type { Rows } from '../../../rows/rowList'
import { textarea, date, number, type RowOwner } from '../../engine'

export const taskFields = {
  task_content: textarea('任务内容'),
  start_date: date('开始日期', { control: 'startdatepicker' }),
  end_date: date('结束日期', { control: 'enddatepicker' }),
  budget_je: number('预算金额', { integer: true, initial: 0 }),
}

export const isEnded = (task: Row) => Number(task.status) === 1

export const sendProcedure = (api: ApiClient, name: string, parameters: readonly Parameter[]) =>
  api.newauth('funcnonequery_url', functionCall(name, parameters))

/** Shows an error on refusal. */
export const isAccepted = (outcome: Outcome) => accepted(outcome, { prefer: 'errorMsgTxt' })

/** Calls a procedure and returns whether the server has accepted it. */
export const callProcedure = async (api: ApiClient, name: string, parameters: readonly Parameter[]) =>
  isAccepted(await sendProcedure(api, name, parameters))

/** The rows of a server function; undefined on failure, which the list itself reports. */
export async function fetchRows(api: ApiClient, name: string, parameters: readonly Parameter[]) {
  const outcome = await api.newauth('funclistquery_url2', functionCall(name, parameters))
  return outcome.is === 'accepted' ? listOf<Row>(outcome.answer) : undefined
}

/** The parameters between key and budget, shared by both procedures that write a task. */
export const taskParameters = ({ record }: RowOwner, task: Row) =>
  ofColumns(
    { employee_id: 'integer', start_date: 'text', end_date: 'text', end_flag: 'text', task_content: 'text' },
    { ...task, employee_id: record.employeeID, end_flag: 0 },
  )

/** Adds a task, or overwrites the one that has its key. */
export async function saveTask(owner: RowOwner, task: Row) {
  const isSaved = await callProcedure(owner.api, 'pro_hr_task_bar_edit', [
    ['in_hr_task_bar_id', 'integer', task.hr_task_bar_id],
    ...taskParameters(owner, task),
    ['budget_je', 'integer', task.budget_je || 0],
  ])
  return isSaved ? task : undefined
}

/** Ends a task (1) or starts it again (0). Its row shows the new status, or leaves the list. */
export async function setStatus(list: Rows, { hr_task_bar_id }: Row, status: 0 | 1, keepsRow: boolean) {
  const isSet = await callProcedure(list.owner.api, 'pro_hr_task_bar_yesno', [
    ['in_hr_task_bar_id', 'integer', hr_task_bar_id],
    ['in_end_flag', 'integer', status],
  ])
  if (!isSet) return
  list.change((rows) =>
    rows.flatMap<Row>((row) =>
      row.hr_task_bar_id !== hr_task_bar_id ? row : keepsRow ? { ...row, status } : [],
    ),
  )
}
