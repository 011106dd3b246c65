import type { Row } from '../../../core/api/answers'
import { today } from '../../../core/utils/dates'
import { ofColumns, type Parameter } from '../../../core/api/procedures'
import { isSameValue, textOf } from '../../../core/utils/values'
import { acceptedOrAlert } from '../../../core/api/apiClient'
import { fetchRows, callProcedure } from '../../../core/api/queries'
import { isUnconfirmed } from '../../../core/api/transport'
import { initialValues } from '../../../fields/field'
import { alert, toast } from '../../../platform/dialogs'
import { allocateKey } from '../../../rows/stores'
import {
  textarea,
  date,
  hidden,
  number,
  custom,
  rowList,
  text,
  withOptions,
  type Fields,
  type RowOwner,
} from '../../engine'
import SaveAndEnd from './SaveAndEnd.vue'
import { numberOrZero, saveTask, taskFields, taskParameters } from './task'
import TaskStatus from './TaskStatus.vue'

const isStored = (row: Row) => !row.isNew

/** A task is added first, and reported on afterwards. */
const reportFields = withOptions(
  {
    fact_jg: textarea('实际结果'),
    fact_jd: number('实际进度', { integer: true, initial: 0 }),
    fact_fee: number('实际费用', { integer: true, initial: 0 }),
    time_memo: text('时间说明'),
    dtl_memo: textarea('备注'),
    retbtn: custom(SaveAndEnd, '', { saved: false }),
  },
  { visible: isStored },
)

const isReported = (row: Row) =>
  Object.entries(initialValues(reportFields)).some(([name, blank]) => textOf(row[name]) !== textOf(blank))

const { start_date, end_date } = taskFields
const fixedTaskFields = {
  ...withOptions(taskFields, { readonly: isStored }),
  ...withOptions({ start_date, end_date }, { readonly: () => true }),
}

const reportParameters = (row: Row, key: unknown): Parameter[] => [
  ['in_oa_task_bar_report_dtl_id', 'integer', key],
  ...ofColumns({ hr_task_bar_id: 'integer', fact_jg: 'text', dtl_memo: 'text' }, row),
  ['in_fact_fee', 'integer', numberOrZero(row.fact_fee)],
  ['in_fact_jd', 'integer', numberOrZero(row.fact_jd)],
  ...ofColumns({ time_memo: 'text' }, row),
]

function dayStore(owner: RowOwner, editsTask: boolean) {
  const { api, record } = owner
  const list = () =>
    fetchRows(api, 'funclistquery_url2', 'getoataskreportdtlbyday', [
      ['in_employee_id', 'integer', record.employeeID],
      ['in_dep_station_id', 'integer', record.employeeStationID],
      ['in_date1', 'varchar', record.datetime],
    ])

  const add = async (row: Row) => (await saveTask(owner, row)) && { ...row, isNew: false }

  /** The tasks whose report may have been saved. The server doesn't return the key of a new report row. */
  const sent = new Set<unknown>()

  /** The key of a task's report, 0 for a new one; undefined if saving could create a duplicate. */
  async function reportKey({ hr_task_bar_id, oa_task_bar_report_dtl_id: key }: Row) {
    const wasSent = sent.has(hr_task_bar_id)
    // A task added on this page has no report key, though the server may have created its report.
    if (Number(key) || (key !== undefined && !wasSent)) return key || 0
    const rows = await list()
    if (!rows) return void toast('没有保存成功，请稍后重试')
    const listed = rows.find((other) => isSameValue(other.hr_task_bar_id, hr_task_bar_id))
    if (listed || !wasSent) return listed?.oa_task_bar_report_dtl_id || 0
    void alert('这个任务不在所选的日期，请换到任务所在的日期再修改')
  }

  async function saveReport(row: Row) {
    // Its report belongs to the chosen day, but the task may be planned for another.
    const hasReport = Number(row.oa_task_bar_report_dtl_id) || sent.has(row.hr_task_bar_id) || isReported(row)
    if (editsTask && !hasReport) return saveTask(owner, row)
    const key = await reportKey(row)
    if (key === undefined) return
    const ofTask: Parameter[] = [
      ...taskParameters(owner, row),
      ['in_budget_je', 'integer', numberOrZero(row.budget_je)],
    ]
    const outcome = await callProcedure(api, 'pro_oa_task_bar_report_dtl_edit', [
      ...reportParameters(row, key),
      ...(editsTask ? ofTask : []),
    ])
    if (outcome.is === 'accepted' || isUnconfirmed(outcome)) sent.add(row.hr_task_bar_id)
    return (await acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' }))
      ? { ...row, oa_task_bar_report_dtl_id: key }
      : undefined
  }

  return {
    list,
    scope: () => String(record.datetime),
    newKey: () => allocateKey(api),
    add,
    // A new task gets here when its first save was unconfirmed but reached the server.
    update: (row: Row) => (row.isNew ? add(row) : saveReport(row)),
    // Keeps a new task visible even if it falls on other days.
    reloadAfterChange: false,
  }
}

/** A day's tasks, each with its report. Without `editsTask`, a new task is fixed to that day. */
export const dayRows = ({ editsTask }: { editsTask: boolean }) =>
  rowList({
    title: '任务',
    table: 'oa_task_bar_report_dtl',
    // A task that has no report yet has no other key.
    key: 'hr_task_bar_id',
    fields: {
      ...(editsTask ? taskFields : fixedTaskFields),
      ...reportFields,
      isNew: hidden(false, { saved: false }),
    } as Fields,
    periods: [['start_date', 'end_date']],
    onOpen(row, { record }, isNew) {
      row.isNew = isNew
      if (isNew && !editsTask) row.start_date = row.end_date = record.datetime
    },
    corner: TaskStatus,
    labels: { add: '新增任务', none: '这一天没有任务' },
    store: (owner) => dayStore(owner, editsTask),
  })

/** Options shared by both daily reports. */
export const dailyReport = {
  title: '计划总结申报',
  fields: { datetime: date('日期', { control: 'startpicker', initial: today }) },
  onePage: true,
  // Some phones' date pickers can clear the day.
  onChange: ({ record }: { record: { datetime: string } }) => (record.datetime ||= today()),
  pages: { Apply: {} },
}
