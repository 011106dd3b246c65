import { dayText } from '../dates'
import type { Row } from '../tables'
import { serverFunction, type ServerFunction } from './function'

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

const checkSheet = (period_class: string) => `${period_class[0]}绩效检查表`

/** Periods to plan, to check and to assess, and the goals that were set for them. */
export const periodFunctions: Record<string, ServerFunction> = {
  GetCurPubPeriodInfo: current(['周', '月', '季度'], checkSheet),
  GetCurPubPeriodInfo1: current(['周', '月'], checkSheet),
  GetCurPubPeriodInfo2: current(['季度', '半年度', '年度']),
  getcurkhperiodinfo: current(['季度', '半年度']),
  getcurmbzlperiodinfo: current(['季度', '年度']),
  getmykhbyemployeeno: serverFunction({ in_employee_no: 'varchar' }, ({ in_employee_no }, call) => {
    const employee = call.people.find(({ employee_no }) => employee_no === in_employee_no)
    return call.tables
      .rows('oa_hr_mbzl_2022')
      .filter(({ employee_id }) => employee && employee_id === employee.employee_id)
  }),
}

/** Asked at the sales-data endpoint: the latest months, as many as the flag says. */
export const salesMonths: Record<string, ServerFunction> = {
  getcursellmonth: serverFunction({ in_flag: 'int' }, ({ in_flag }) => {
    const today = new Date()
    return Array.from({ length: in_flag }, (_, ago) => {
      const month = new Date(today.getFullYear(), today.getMonth() - ago, 1)
      return {
        month_text: `${month.getFullYear()}年${month.getMonth() + 1}月`,
        month_date: dayText(month),
      }
    })
  }),
}
