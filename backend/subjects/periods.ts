/*
 * Writes the calendar periods around today and answers which of them can be planned, checked or
 * assessed. addPeriods stores the rows once as master data, and the look-ups filter them by
 * period_class, so the texts of the kinds must be the same in both places. The list of latest
 * months is worked out from today's date at each request and does not use the table.
 */
import { dayText, inDays } from '../server/dates'
import { serverFunction } from '../server/functions/function'
import type { Subject } from '../server/subject'
import type { Row, Tables } from '../server/tables'

/**
 * These texts are stored in period_class and compared as they are.
 */
type PeriodClass = '周' | '月' | '季度' | '半年度' | '年度'

/** The current periods of some kinds; what is written for them is named by the kind. */
const current = (classes: PeriodClass[], type = (period_class: string) => period_class) =>
  serverFunction({}, (_, { tables }): Row[] =>
    tables
      .rows('pub_period')
      .filter(({ period_class }) => classes.includes(period_class as PeriodClass))
      .map(({ period_id = null, period_name = null, period_class }) => ({
        period_id,
        period_name,
        period_lx: type(String(period_class)),
      })),
  )

/**
 * Takes the first character only: '季度' gives '季绩效检查表', just as '周' gives '周绩效检查表'. Saved sheets
 * are matched by this text.
 */
const checkSheet = (period_class: string) => `${period_class[0]}绩效检查表`

/** This and the next period of each kind, with their first and last day. */
function addPeriods(tables: Tables): void {
  const today = new Date()
  const [year, month] = [today.getFullYear(), today.getMonth()]
  // Days from today back to Monday. getDay counts Sunday as 0, so the shift by 6 makes Sunday the
  // last day of its week: Wednesday gives -2 and Sunday -6.
  const monday = -((today.getDay() + 6) % 7)
  const add = (period_class: string, period_name: string, start: Date, end: Date) =>
    tables.insert('pub_period', 'period_id', {
      period_class,
      period_name,
      write_start_date: dayText(start),
      write_end_date: dayText(end),
    })
  // 0 writes the running periods and 1 those that follow.
  for (const next of [0, 1]) {
    // On a Wednesday the offsets are -2 and 4, and for the next week 5 and 11.
    const [start, end] = [inDays(monday + 7 * next), inDays(monday + 7 * next + 6)]
    add('周', `${dayText(start)}至${dayText(end)}`, start, end)
    // In December the month overflows to 12, which Date turns into January of the next year. The
    // name is therefore read from this date and not from year and month.
    const first = new Date(year, month + next, 1)
    // Day 0 of a month is the last day of the one before, which gives the month's end whatever its
    // length.
    add('月', `${first.getFullYear()}年${first.getMonth() + 1}月`, first, new Date(year, month + next + 1, 0))
    // Steps back to the quarter's first month: November, 10, gives 9, October. The next quarter
    // overflows into January as the months do.
    const quarter = new Date(year, month - (month % 3) + 3 * next, 1)
    const quarterName = `${quarter.getFullYear()}年第${quarter.getMonth() / 3 + 1}季度`
    add('季度', quarterName, quarter, new Date(quarter.getFullYear(), quarter.getMonth() + 3, 0))
    add('半年度', `${year + next}年上半年`, new Date(year + next, 0, 1), new Date(year + next, 6, 0))
    // Month 12 with day 0 is 31 December of the same year.
    add('年度', `${year + next}年`, new Date(year + next, 0, 1), new Date(year + next, 12, 0))
  }
}

/** Periods to plan, to check and to assess, and the goals that were set for them. */
export default {
  functions: {
    GetCurPubPeriodInfo: current(['周', '月', '季度'], checkSheet),
    GetCurPubPeriodInfo1: current(['周', '月'], checkSheet),
    GetCurPubPeriodInfo2: current(['季度', '半年度', '年度']),
    getcurkhperiodinfo: current(['季度', '半年度']),
    getcurmbzlperiodinfo: current(['季度', '年度']),
    getmykhbyemployeeno: serverFunction({ in_employee_no: 'varchar' }, ({ in_employee_no }, call) => {
      // An unknown number leaves this undefined, and the filter then returns no goals.
      const employee = call.people.find(({ employee_no }) => employee_no === in_employee_no)
      return call.tables
        .rows('oa_hr_mbzl_2022')
        .filter(({ employee_id }) => employee && employee_id === employee.employee_id)
    }),
    GetCurPeriodInfoByClass: serverFunction({ in_flag: 'varchar' }, ({ in_flag }, { tables }) =>
      tables.rows('pub_period').filter(({ period_class }) => period_class === in_flag),
    ),
    gethyjvperiodinfo: serverFunction({}, (_, { tables }) =>
      tables.rows('pub_period').filter(({ period_class }) => period_class === '月'),
    ),
  },
  salesFunctions: {
    /** The latest months, as many as the flag says. */
    getcursellmonth: serverFunction({ in_flag: 'int' }, ({ in_flag }) => {
      const today = new Date()
      // A flag of 3 in January gives January, December and November; 0 gives an empty list.
      return Array.from({ length: in_flag }, (_, ago) => {
        // Starts from day 1, since going back from a 31st could land in the wrong month. Negative
        // months roll into the previous year.
        const month = new Date(today.getFullYear(), today.getMonth() - ago, 1)
        return {
          month_text: `${month.getFullYear()}年${month.getMonth() + 1}月`,
          month_date: dayText(month),
        }
      })
    }),
  },
  // Has to run before the look-ups can find any period.
  masterData: ({ tables }) => addPeriods(tables),
} satisfies Subject
