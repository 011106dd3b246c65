/*
 * Tabulates the quarterly progress ranking; the order of the spreads puts the target before the
 * months and the total after them.
 */
import { amount } from '../engine'
import { aroundUser, departments, months, progress, ranked, ranking } from '../parts/rankings'

export default ranking({
  title: '季销售额进度排名',
  periodType: '季度',
  query: ['getoaxsprogressjdorder ', aroundUser],
  columns: {
    ...ranked,
    ...departments,
    mb: amount('目标(元)'),
    ...months,
    je: amount('本季累计(元)'),
    jd1: progress,
  },
})
