/*
 * Shows the user's pay by month in three variants that share the columns in `salary`. Two of them
 * add buttons that pass a row's `pay_detail_id` to the detail pages; the third, fed by a
 * controller, has none.
 */
import type { Row } from '../../core/api/answers'
import { textOf } from '../../core/utils/values'
import { amount, fromFunction, fromController, withUser, report, type ReportDefinition } from '../engine'

const salary = {
  title: '工资',
  refreshable: true,
  columns: {
    monthname: '月份',
    base_pay: amount('基本工资'),
    bonus: amount('奖金'),
    welfare: amount('福利'),
    gross_pay: amount('应发工资'),
    deduction: amount('扣款'),
    net_pay: amount('实发工资', { tone: () => 'good' }),
  },
  emptyText: '还没有工资记录',
}

/** Bonus (奖金) details exist only up to March 2022. */
function showjj({ monthname }: Row) {
  const [, year, month] = /^(\d{4})年(0?[1-9]|1[0-2])月$/.exec(textOf(monthname)) ?? []
  // 2022年3月 gives 202203 and passes, 2022年4月 gives 202204 and doesn't. Text that doesn't match
  // gives `NaN`, which compares as false, so no bonus button appears.
  return Number(year) * 100 + Number(month) < 202204
}

const withLines = (hasBonus: (row: Row) => boolean): ReportDefinition => ({
  ...salary,
  rows: {
    // The parameter is named for a department, and takes the employee's number.
    qelreport: withUser(
      fromFunction('funclistquery_url2', 'GetOAHrGZInfo', { in_dep_id: ['varchar', 'employeeNO'] }),
    ),
  },
  rowButtons(row) {
    const lines = (label: string, page: string) => ({
      label,
      link: [page, { pay_detail_id: textOf(row.pay_detail_id) }] as const,
    })
    return {
      seekk: lines('扣款明细', 'SeeKK'),
      ...(hasBonus(row) && { seejj: lines('奖金明细', 'SeeJJ') }),
      seefl: lines('福利明细', 'SeeFL'),
    }
  },
})

/**
 * For `views` the bonus button depends on the month, for `views_wf2` every row has it.
 */
export default {
  ...report(withLines(showjj), ['views']),
  ...report(
    withLines(() => true),
    ['views_wf2'],
  ),
  ...report({ ...salary, rows: { report: fromController('mybf', 'GetOAMyGZInfo', []) } }),
}
