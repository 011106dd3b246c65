/*
 * Lists the user's own tasks for a range of dates and lets them be added, edited, ended and
 * restarted. The range lives in the form's record: the filter field shows it, the selection page
 * changes it through a callback, and the store reads it on each load. The rows and the filter are
 * exported separately, so that other task pages can reuse them.
 */
import { h } from 'vue'
import type { Row } from '../../../core/api/answers'
import { formatDate, today } from '../../../core/utils/dates'
import { fetchRows } from '../../../core/api/queries'
import Box from '../../../fields/Box.vue'
import { field } from '../../../fields/field'
import { fire } from '../../../pages/pages'
import { allocateKey } from '../../../rows/stores'
import { hidden, listForm, rowList, type Control, type Form } from '../../engine'
import { saveTask, taskFields } from './task'
import TaskStatus from './TaskStatus.vue'
import TaskToggle from './TaskToggle.vue'

/** The server gets this date without leading zeros. */
function tomorrow() {
  // `setDate` rolls over at the end of a month and returns a timestamp: on 31 January the result
  // ends in "2-1".
  const now = new Date()
  return formatDate(now.setDate(now.getDate() + 1), 'yyyy-M-d')
}

function renderFilter(control: Control) {
  const { page, record } = control.formState
  // Both dates are padded for display only, so "2024-2-1" is shown as "2024-02-01" while the
  // record keeps the form that is sent.
  const [from, to] = [record.datetime1, record.datetime2].map((date) =>
    formatDate(String(date), 'yyyy-MM-dd'),
  )
  const text = `${from} 至 ${to}\n${record.allflag ? '已结束' : '全部'}`
  const onClick = () => control.readonly || page.open('select_manageplane')
  return h(Box, { control: { ...control, text }, mode: 'tapped', onClick })
}

/** Which tasks are listed; a tap opens the page that changes it. */
export const filterFields = {
  filter: field('范围', '', { render: renderFilter }, { control: 'search' }),
  datetime1: hidden('', { initial: today }),
  datetime2: hidden('', { initial: tomorrow }),
  allflag: hidden(0),
}

/**
 * Applies a range chosen on the other page. The record must change before `load`, because the
 * store reads the range from it when it builds the request.
 */
export function listenToFilter({ page, record, lists }: Form) {
  page.answers.selplaneCallBack = async (text) => {
    const { starttime, endtime, selvalues } = JSON.parse(text) as Row
    const { datetime1, datetime2, allflag } = record
    Object.assign(record, { datetime1: starttime, datetime2: endtime, allflag: selvalues })
    const { items, load } = lists.chanplist!
    const before = items.value
    // Emptied first, so that the former tasks are not shown under the new range while it loads.
    items.value = []
    if (await load()) return
    // The former tasks stay, under their own range.
    items.value = before
    Object.assign(record, { datetime1, datetime2, allflag })
  }
}

export const planRows = rowList({
  title: '任务',
  table: 'hr_task_bar',
  fields: taskFields,
  lockChoicesOnEdit: true,
  corner: TaskStatus,
  below: TaskToggle,
  labels: { add: '新增任务', none: '这段时间没有任务' },
  // Adding and updating are the same call, since the procedure goes by the key, which `newKey`
  // allocates beforehand.
  store: (owner) => ({
    list: () =>
      fetchRows(owner.api, 'funclistquery_url2', 'gethrtaskbarinfoif', [
        ['in_employee_id', 'text', owner.record.employeeID],
        ['in_start_date', 'text', owner.record.datetime1],
        ['in_end_date', 'text', owner.record.datetime2],
        ['in_all_flag', 'integer', owner.record.allflag],
      ]),
    newKey: () => allocateKey(owner.api),
    add: (task) => saveTask(owner, task),
    update: (task) => saveTask(owner, task),
    // Keeps a new task visible even if it falls outside the listed days.
    reloadAfterChange: false,
  }),
})

/** The user's own tasks. */
export const taskPlan = listForm({
  title: '任务计划',
  fields: filterFields,
  lists: { chanplist: planRows },
  onePage: true,
  onLoad(form) {
    const { page, lists } = form
    listenToFilter(form)
    // While a row is being edited, the back key only closes the editor.
    page.beforeBack(() => lists.chanplist.editing.value || fire(page.opener, 'refresh'))
  },
  pages: { Examine: {} },
})
