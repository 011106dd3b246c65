/*
 * Tabulates growth per quarter: last year's amount, the months, this quarter's total, then the net
 * growth.
 */
import { amount } from '../engine'
import { aroundUser, departments, months, netGrowth, ranked, ranking } from '../parts/rankings'

export default ranking({
  title: '同比净增长排名',
  periodType: '季度',
  query: ['getoaxstqdborder', aroundUser],
  columns: {
    ...ranked,
    ...departments,
    mb: amount('上年同期(元)'),
    ...months,
    je: amount('本季累计(元)'),
    add_je: netGrowth,
  },
})
