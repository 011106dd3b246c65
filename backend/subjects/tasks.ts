/*
 * Keeps an employee's task plans, a daily report on each task, and the date on which each person
 * last handed in reports. Listing a day's reports goes through tasksOf to find the tasks that
 * cover that day, then through reportOn, which finds or makes the report row for each. Saving goes
 * through writeReport, which updates or adds the report and may pass the same values on to
 * writeTask. Days are compared as text throughout, so they must have the padded year-month-day
 * form for the order to hold.
 */
import { dayText, inDays } from '../server/dates'
import { serverFunction, type Values } from '../server/functions/function'
import { columnsOf } from '../server/functions/tables'
import { employeeOf, personNamed, type Person } from '../server/people'
import { refuse } from '../server/responses'
import type { Subject } from '../server/subject'
import { select, type Row, type Tables } from '../server/tables'

const reports = 'oa_task_bar_report_dtl'
const reportKey = 'oa_task_bar_report_dtl_id'
/**
 * reportOn takes hr_task_bar_id from rows narrowed to these columns, so the key has to stay in the
 * list.
 */
const taskColumns = 'hr_task_bar_id start_date end_date task_content budget_je status'
/**
 * Serves twice: its values fill a new report, and its keys are the columns writeReport copies from
 * a request. A field added here is therefore both preset and saved.
 */
const blankReport = { fact_jg: '', dtl_memo: '', fact_fee: 0, fact_jd: 0, time_memo: '' }

const today = () => dayText(new Date())
/**
 * Puts a zero before each digit that stands alone, so 2030-3-5 becomes 2030-03-05. Without it,
 * text order would place 2030-3-5 after 2030-12-01.
 */
const padded = (day: string) => day.replaceAll(/\b\d\b/g, '0$&')
const taskOf = (tables: Tables, key: Row[string] | undefined) =>
  tables.get('hr_task_bar', 'hr_task_bar_id', key)

/** An employee's tasks that overlap a date range. A task without a date is open on that side. */
const tasksOf = (tables: Tables, employee: number, from: string, to: string) =>
  tables
    .rows('hr_task_bar')
    .filter(
      ({ employee_id, start_date, end_date }) =>
        employee_id === employee && String(start_date) <= to && String(end_date || from) >= from,
    )

/** Saving a task never starts it again; that has a procedure of its own. */
function writeTask(tables: Tables, values: Row) {
  // Narrowing to these columns keeps report fields sent along with a task out of the task row, and
  // leaves status out too.
  const [task = {}] = select(
    [values],
    'hr_task_bar_id employee_id start_date end_date task_content budget_je',
  )
  // A missing, zero or non-numeric key is refused here, before anything is written.
  const key = Number(task.hr_task_bar_id) || refuse('hr_task_bar 的 hr_task_bar_id 没有值')
  const stored = tables.find('hr_task_bar', 'hr_task_bar_id', key)
  // Merging into the stored row keeps its status, because the narrowed values hold none. An
  // unknown key makes a new task under the number the caller chose, with status 0.
  if (stored) Object.assign(stored, task)
  else tables.rows('hr_task_bar').push({ ...task, status: 0 })
}

const reportParameters = {
  in_oa_task_bar_report_dtl_id: 'int',
  in_hr_task_bar_id: 'int',
  in_fact_jg: 'varchar',
  in_dtl_memo: 'varchar',
  in_fact_fee: 'int',
  in_fact_jd: 'int',
  in_time_memo: 'varchar',
} as const

/**
 * in_end_flag is accepted with the rest, but writeTask's column list leaves it out, so sending it
 * does not change a task's status.
 */
const taskParameters = {
  in_employee_id: 'int',
  in_start_date: 'varchar',
  in_end_date: 'varchar',
  in_end_flag: 'varchar',
  in_task_content: 'varchar',
} as const

/** The procedure has no date parameter: a new report row is today's. */
function writeReport(tables: Tables, values: Values) {
  const row = columnsOf(values)
  const { hr_task_bar_id = 0 } = taskOf(tables, row.hr_task_bar_id)
  // Holds just the editable columns, so an update cannot move a report to another task or day.
  const [report = {}] = select([row], Object.keys(blankReport).join(' '))
  // Key 0 is what reportOn gives a report that is not stored yet; it counts as false, so the first
  // save inserts a row and later saves change it.
  if (row[reportKey]) Object.assign(tables.get(reports, reportKey, row[reportKey]), report)
  else tables.insert(reports, reportKey, { hr_task_bar_id, report_date: today(), ...report })
  // Only the longer of the two parameter sets has a task content, so its presence tells that the
  // task itself is to be saved as well.
  if ('task_content' in row) writeTask(tables, row)
  return {}
}

/** Today's report is made by its first save; that of another day when it is listed. */
function reportOn(tables: Tables, { hr_task_bar_id = 0 }: Row, report_date: string): Row {
  // A stored row for this task and day wins. Otherwise today's blank is returned with key 0 and
  // not stored, while another day's blank is inserted at once. It needs a real key, since
  // writeReport would date a report without one today.
  const blank = { hr_task_bar_id, report_date, ...blankReport }
  return (
    tables
      .rows(reports)
      .find((row) => row.hr_task_bar_id === hr_task_bar_id && row.report_date === report_date) ??
    (report_date === today() ? { ...blank, [reportKey]: 0 } : tables.insert(reports, reportKey, blank))
  )
}

function reportDates(tables: Tables, people: Person[], time = '') {
  const rows = people.map(({ employee_id, employee_no, employee_name, dep_name }) => {
    // Somebody with no stored date stays in the list with a null date, which marks them as not
    // having reported.
    const day = tables.find('oa_report_date', 'employee_id', employee_id)?.report_date
    return { employee_id, employee_no, employee_name, dep_name, report_date: day ? `${day}${time}` : null }
  })
  // The whole list travels as JSON text in one column of a single row.
  return [{ out_result: JSON.stringify(rows) }]
}

/**
 * Each entry gives content, first and last day counted from today, budget and status. The third
 * ran from 20 to 10 days ago, so it is missing from today's list.
 */
const demoTasks = [
  ['完成重点连锁的陈列检查', -3, 4, 800, 0],
  ['整理客户档案并补全联系人', 0, 14, 0, 0],
  ['核对上月的费用和票据', -20, -10, 0, 1],
] as const

/** Task plans, the daily reports on them, and who has submitted today's. */
export default {
  functions: {
    gethrtaskbarinfoif: serverFunction(
      { in_employee_id: 'varchar', in_start_date: 'varchar', in_end_date: 'varchar', in_all_flag: 'int' },
      ({ in_employee_id, in_start_date, in_end_date, in_all_flag }, { tables }) => {
        // The end date is padded before it is compared as text with the stored days.
        const tasks = tasksOf(tables, Number(in_employee_id), in_start_date, padded(in_end_date))
        // With in_all_flag at 0 every overlapping task is returned; any other number keeps just
        // those whose status is not 0.
        return select(tasks, taskColumns).filter(({ status }) => !in_all_flag || status)
      },
    ),
    pro_hr_task_bar_edit: serverFunction(
      { in_hr_task_bar_id: 'int', ...taskParameters, budget_je: 'int' },
      (values, { tables }) => {
        writeTask(tables, columnsOf(values))
        return {}
      },
    ),
    pro_hr_task_bar_yesno: serverFunction(
      { in_hr_task_bar_id: 'int', in_end_flag: 'int' },
      ({ in_hr_task_bar_id, in_end_flag }, { tables }) => {
        // Sets the status of the stored row directly, in either direction; saving the task
        // afterwards leaves it as set here.
        taskOf(tables, in_hr_task_bar_id).status = in_end_flag
        return {}
      },
    ),
    getoataskreportdtlbyday: serverFunction(
      { in_employee_id: 'int', in_dep_station_id: 'int', in_date1: 'varchar' },
      ({ in_employee_id, in_date1 }, { tables }) =>
        select(tasksOf(tables, in_employee_id, in_date1, in_date1), taskColumns).map((task) => ({
          oa_task_bar_report_id: 0,
          ...reportOn(tables, task, in_date1),
          ...task,
        })),
    ),
    pro_oa_task_bar_report_dtl_edit: [
      reportParameters,
      { ...reportParameters, ...taskParameters, in_budget_je: 'int' } as const,
    ].map((parameters) => serverFunction(parameters, (values, { tables }) => writeReport(tables, values))),
    pro_report_date_edit: serverFunction(
      { in_employee_id: 'int', in_employee_name: 'varchar', in_report_date: 'varchar' },
      (values, { tables }) => {
        // The old row goes first, so each employee has at most one and reportDates finds the
        // newest. Adding before removing would delete the new row too.
        tables.remove('oa_report_date', 'employee_id', values.in_employee_id)
        tables.rows('oa_report_date').push(columnsOf(values))
        return {}
      },
    ),
    getcurdatebyid: serverFunction({ in_station_id: 'varchar' }, ({ in_station_id }, { tables, people }) =>
      reportDates(
        tables,
        people.filter(({ dep_id }) => dep_id === Number(in_station_id)),
      ),
    ),
    getReportdatebyemployeeid: serverFunction(
      { in_employee_id: 'int' },
      ({ in_employee_id }, { tables, people }) => {
        const user = employeeOf(people, in_employee_id)
        // The person asking is left out, so the list holds just the others of the same department.
        const colleagues = people.filter((other) => other !== user && other.dep_id === user.dep_id)
        return reportDates(tables, colleagues, 'T00:00:00')
      },
    ),
  },
  demo({ tables, people }) {
    for (const name of ['陈晓雯', '吴俊杰', '郑雅琴']) {
      const { employee_id } = personNamed(people, name)
      for (const [task_content, from, to, budget_je, status] of demoTasks) {
        const days = { start_date: dayText(inDays(from)), end_date: dayText(inDays(to)) }
        tables.insert('hr_task_bar', 'hr_task_bar_id', {
          employee_id,
          task_content,
          ...days,
          budget_je,
          status,
        })
      }
    }
    // One person has reported today and one yesterday; the third has no row, so all three cases of
    // reportDates can be seen.
    for (const [employee_name, days] of Object.entries({ 吴俊杰: 0, 郑雅琴: -1 })) {
      const { employee_id } = personNamed(people, employee_name)
      tables.rows('oa_report_date').push({ employee_id, employee_name, report_date: dayText(inDays(days)) })
    }
  },
} satisfies Subject
