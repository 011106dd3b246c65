import { rowsOf, type Row } from '../../core/api/answers'
import { answerTo } from '../../core/sheets/access'
import type { StepName } from './sheetSteps'

/**
 * Fetches a step's approvers from the forms' services as options for a sheet's drop-down, default approvers
 * first.
 */
export async function GetNextApprovers(name: StepName, { act_id, act_instanceid }: Row, instanceid: unknown) {
  const answer = await (name === '转下一步'
    ? answerTo('wf_getnextapprovers_url', { act_id, instanceid })
    : answerTo('wf_getprvapprovers_url', { act_instanceid }))
  const rows = rowsOf(answer ?? {})
  const defaults = rows.filter(({ default_approver }) => Number(default_approver) === 1)
  return [...new Set([...defaults, ...rows])].map((row, index) => ({
    id: row.approver_employee_id,
    text: row.approver_employee_name,
    selected: name === '退回' || index < (defaults.length || 1),
  }))
}
