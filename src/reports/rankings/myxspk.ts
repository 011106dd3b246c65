import { amount } from '../engine'
import { ofPeriod, result, salesReport, salesSearch, withStars } from '../parts/sales'

/** A month's head-to-head sales contests. */
export default salesReport({
  title: '销售PK',
  criteria: salesSearch('myxspkjeSearch', '月度'),
  query: ['getoaxspkmminfobyperiod', ofPeriod],
  parse: withStars,
  columns: {
    pk_name: '对阵',
    employee_name: '甲方',
    pk_employee_name: '乙方',
    je: amount('销售额'),
    pk_je: amount('销售额'),
    result,
    pk_result: result,
  },
})
