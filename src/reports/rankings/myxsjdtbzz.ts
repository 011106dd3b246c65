/*
 * Charts quarterly growth over the same period of last year, five entries to a page.
 */
import { amount, growth, quantity } from '../engine'
import { bars, rankingChart } from '../parts/charts'

/**
 * Given to mb and add_je but not to je, so those two share a stack.
 */
const stack = '总量'

export default rankingChart({
  title: '同比净增长排名',
  periodType: '季度',
  functionName: 'getoaxstqdborderbypage',
  pagesize: 5,
  series: [
    bars('mb', quantity('上年同期'), { color: '#61a0a8', isLight: true, stack }),
    bars('je', quantity('本季累计'), { color: '#2f4554' }),
    bars('add_je', quantity('净增长'), { color: '#c23531', stack }),
  ],
  details: { dep_name: '部门', add_je: growth('净增长'), mb: amount('上年同期'), je: amount('本季累计') },
})
