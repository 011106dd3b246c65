/*
 * Tabulates the monthly progress ranking around the user; the function name is sent with its
 * trailing space.
 */
import { amount } from '../engine'
import { aroundUser, progress, ranked, ranking } from '../parts/rankings'

export default ranking({
  title: '销售额进度排名',
  periodType: '月度',
  query: ['GetOAXSProgressMMOrder ', aroundUser],
  columns: {
    ...ranked,
    dep_name: '部门',
    mb: amount('目标(元)'),
    cur_day: amount('当日(元)'),
    je: amount('本月累计(元)'),
    jd1: progress,
  },
})
