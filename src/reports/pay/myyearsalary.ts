/*
 * Lists yearly pay by reading the hr_employee_year_pay rows whose employee_no equals the
 * employeeNO of the user, with three amounts per year.
 */
import { amount, fromTable, withUser, report } from '../engine'

export default report({
  title: '年度收入',
  rows: {
    qelreport: withUser(
      fromTable('hr_employee_year_pay', ({ employeeNO }) => [['employee_no', '=', employeeNO, 'varchar']]),
    ),
  },
  columns: {
    year_name: '年度',
    employee_no: '工号',
    gross_pay: amount('应发合计'),
    deduction: amount('扣款合计'),
    net_pay: amount('实发合计', { tone: () => 'good' }),
  },
  emptyText: '还没有年度收入记录',
})
