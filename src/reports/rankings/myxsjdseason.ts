/*
 * Charts quarterly progress. jd goes through percent here, so 0.856 reads 0.856%, where ratio
 * would give 85.6%.
 */
import { amount, percent } from '../engine'
import { bars, rankingChart } from '../parts/charts'

export default rankingChart({
  title: '季销售进度排名',
  periodType: '季度',
  functionName: 'getoaxsprogressjdorderbypage',
  series: [bars('jd', percent('季进度(百分比)'))],
  details: { dep_name: '部门', jd: percent('进度'), mb: amount('目标'), je: amount('累计') },
})
