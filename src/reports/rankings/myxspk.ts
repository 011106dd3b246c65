import { isEmpty, textOf } from '../../core/utils/values'
import { withNulls } from '../../core/api/answers'
import { amount, type Column } from '../engine'
import { ofPeriod, salesReport, salesSearch, withStars } from '../parts/sales'

const sales = amount('销售额')

/** A contestant's name and figures in one value: a missing figure would let the other's take its place. */
const contestant = (name: unknown, je: unknown, result: unknown) =>
  [name, isEmpty(je) ? '' : `${sales.label} ${sales.format?.(je, {})}`, result].filter(Boolean).join('\n')

const side = (label: string): Column => ({
  label,
  tone: (value) => (textOf(value).endsWith('★') ? 'good' : undefined),
})

/** A month's head-to-head sales contests. */
export default salesReport({
  title: '销售PK',
  criteria: salesSearch('myxspkjeSearch', '月度'),
  query: ['getoaxspkmminfobyperiod', ofPeriod],
  parse: (answer) =>
    withStars(answer)
      ?.map(withNulls)
      .map(({ je, pk_je, result, pk_result, ...row }) => ({
        ...row,
        employee_name: contestant(row.employee_name, je, result),
        pk_employee_name: contestant(row.pk_employee_name, pk_je, pk_result),
      })),
  columns: { pk_name: '对阵', employee_name: side('甲方'), pk_employee_name: side('乙方') },
})
