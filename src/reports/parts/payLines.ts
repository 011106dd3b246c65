import { amount, date, fromFunction, report } from '../engine'
import ZoomedCards from './ZoomedCards.vue'

/** One kind of line (bonus, benefit or deduction) of a month's pay. */
export const payLines = (kind: string, name: string) =>
  report({
    title: `${kind}明细`,
    rows: {
      qelreport: fromFunction('funclistquery_url2', name, { in_pay_detail_id: ['integer', 'pay_detail_id'] }),
    },
    columns: { item_name: '项目', item_date: date('日期'), je: amount('金额'), memo: '说明' },
    view: ZoomedCards,
    emptyText: `这个月没有${kind}`,
  })
