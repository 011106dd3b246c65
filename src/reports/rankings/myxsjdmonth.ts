/*
 * Charts monthly sales progress as one bar series on jd; the details add department, target and
 * accumulated amount.
 */
import { amount, ratio } from '../engine'
import { bars, rankingChart } from '../parts/charts'

export default rankingChart({
  title: '销售额进度排名',
  periodType: '月度',
  functionName: 'getoaxsprogressmmorderbypage',
  series: [bars('jd', ratio('月进度(百分比)'))],
  details: { dep_name: '部门', jd: ratio('进度'), mb: amount('目标'), je: amount('累计') },
})
