import type { Row } from '../../../core/api/answers'
import { ofColumns } from '../../../core/api/procedures'
import { runProcedure } from '../../../core/api/queries'
import type { Rows } from '../../../rows/rowList'
import { textarea, date, number, type RowOwner } from '../../engine'

export const taskFields = {
  task_content: textarea('任务内容'),
  start_date: date('开始日期', { control: 'startdatepicker' }),
  end_date: date('结束日期', { control: 'enddatepicker' }),
  budget_je: number('预算金额', { integer: true, initial: 0 }),
}

/** An emptied number is sent as 0. One that was never entered stays null. */
export const numberOrZero = (value: unknown) => (value === null ? null : value || 0)

export const isEnded = (task: Row) => Number(task.status) === 1

/** The parameters between key and budget, shared by both procedures that write a task. */
export const taskParameters = ({ record }: RowOwner, task: Row) =>
  ofColumns(
    { employee_id: 'integer', start_date: 'text', end_date: 'text', end_flag: 'text', task_content: 'text' },
    { ...task, employee_id: record.employeeID, end_flag: 0 },
  )

/** Adds a task, or overwrites the one that has its key. */
export async function saveTask(owner: RowOwner, task: Row) {
  const isSaved = await runProcedure(owner.api, 'pro_hr_task_bar_edit', [
    ['in_hr_task_bar_id', 'integer', task.hr_task_bar_id],
    ...taskParameters(owner, task),
    ['budget_je', 'integer', numberOrZero(task.budget_je)],
  ])
  return isSaved ? task : undefined
}

/** Ends a task (1) or starts it again (0). Its row shows the new status, or leaves the list. */
export async function setStatus(list: Rows, { hr_task_bar_id }: Row, status: 0 | 1, keepsRow: boolean) {
  const isSet = await runProcedure(list.owner.api, 'pro_hr_task_bar_yesno', [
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
