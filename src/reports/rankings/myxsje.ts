/*
 * Charts sales amounts, with no period type and no details.
 */
import { quantity } from '../engine'
import { bars, rankingChart } from '../parts/charts'

export default rankingChart({
  title: '销售额排名',
  functionName: 'getoaxsjeorderbypage2',
  series: [bars('je', quantity('数量(元)'))],
})
