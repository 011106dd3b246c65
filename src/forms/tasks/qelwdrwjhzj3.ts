/*
 * Builds a daily report in which one save can write both the report and its task, and which is
 * submitted for the chosen day. The plan page is spread in unchanged, and the manager's page
 * reuses the report's rows.
 */
import { today } from '../../core/utils/dates'
import { runProcedure } from '../../core/api/queries'
import { confirm, toast } from '../../platform/dialogs'
import { listForm, display, type Form } from '../engine'
import { managerCheck } from './parts/check'
import { dailyReport, dayRows } from './parts/day'
import { taskPlan } from './parts/plan'

const chanplist = dayRows({ editsTask: true })

async function submitDay({ api, page, record }: Form) {
  if (!(await confirm('是否提交？'))) return
  const isSubmitted = await runProcedure(api, 'pro_report_date_edit', [
    ['in_employee_id', 'integer', record.employeeID],
    ['in_employee_name', 'text', record.employeeName],
    ['in_report_date', 'text', record.datetime],
  ])
  // After a refusal the page stays open on the same day, so the user can submit again.
  if (!isSubmitted) return
  toast('提交成功！')
  page.close()
}

/** 我的任务计划总结: the task board whose daily report also changes the tasks, and is submitted. */
export default {
  ...listForm({
    ...dailyReport,
    lists: { chanplist },
    // Submitting goes through `runStep` as a step of kind `next`, not directly from the button.
    actions: (form) => [
      { id: 'submit', label: '提交', run: () => form.runStep({ kind: 'next', run: () => submitDay(form) }) },
    ],
  }),
  ...taskPlan,
  ...listForm({ ...managerCheck(chanplist), fields: { datetime: display('日期', { initial: today }) } }),
}
