import { Big } from 'big.js'
import { listOf, withNulls, type Answer, type Row } from '../../core/api/answers'
import { day, today } from '../../core/utils/dates'
import { date, flag, fromFunction, report, loadUser, type ReportDefinition } from '../engine'

/** The rows arrive as JSON text in the first row of the response. */
function rowsIn(answer: Answer): Row[] | undefined {
  const outer = listOf<Row>(answer)
  try {
    return outer && listOf<Row>(JSON.parse(String(withNulls(outer[0] ?? {}).out_result || '[]')))
  } catch {
    return undefined
  }
}

/** `dayOf` normalizes a row's report date before it is compared with the day on which the page was opened. */
const statusList = (dayOf: (date: unknown) => unknown): Omit<ReportDefinition, 'rows'> => ({
  title: '部门日报完成情况',
  async loadInitial(context) {
    const nowdate = today()
    const found = await loadUser(context)
    return found && { ...found, nowdate }
  },
  parse: (answer, { nowdate }) =>
    rowsIn(answer)?.map((row) => ({ ...row, reported: Number(dayOf(row.report_date) === nowdate) })),
  columns: {
    employee_name: '姓名',
    employee_no: '工号',
    dep_name: '部门',
    reported: flag('今日', '已上报', '未上报'),
    report_date: date('上报日期'),
  },
  emptyText: '没有需要上报的人员',
  rowLink: ({ employee_id }) => ['Checkemployee', { employee_id }],
})

const completionRate = (rows: readonly Row[]) =>
  new Big(rows.filter(({ reported }) => reported).length * 100).div(rows.length || 1).round(2)

/** 计划完成情况: who has submitted today's daily report. */
export default {
  ...report({
    ...statusList((date) => date),
    rows: {
      qelwdrwjhzj: fromFunction('funclistquery_url2', 'getcurdatebyid', {
        in_station_id: ['text', 'employeeDeptID'],
      }),
    },
  }),
  ...report({
    ...statusList(day),
    rows: {
      qelwdrwjhzj3: fromFunction('funclistquery_url2', 'getReportdatebyemployeeid', {
        in_employee_id: ['integer', 'employeeID'],
      }),
    },
    caption: ({ nowdate }, rows) => `${String(nowdate)} 完成率 ${completionRate(rows).toString()}%`,
  }),
}
