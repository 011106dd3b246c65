import type { Row } from '../../../core/api/answers'
import { day, formatDate } from '../../../core/utils/dates'
import { useResource, type Resource } from '../../../core/async/resource'
import { subtract, sumOf } from '../../../core/utils/money'
import type { Parameter } from '../../../core/api/procedures'
import { textOf } from '../../../core/utils/values'
import { fetchRows } from '../../../core/api/queries'
import type { Page } from '../../../pages/pages'
import type { RowOwner } from '../../engine'

/** The same day a month earlier, or the last day where that month is shorter. */
export function monthBefore(date: unknown) {
  const [year = 0, month = 0, dayOfMonth = 0] = day(date).split('-').map(Number)
  const last = new Date(year, month - 1, 0)
  last.setDate(Math.min(dayOfMonth, last.getDate()))
  return formatDate(last, 'yyyy-MM-dd')
}

/** Opening stock (`sykc_num`) plus purchases less sales. A negative opening stock is not carried over. */
export const closingStock = (opening: unknown, bought: unknown, sold: unknown) =>
  subtract(sumOf(Number(opening) < 0 ? 0 : opening, bought), sold)

const lists = new WeakMap<Page, Resource<Row>>()

/** The previous month's lines, for the chain and month that the report was last loaded or saved with. */
export const previousLines = ({ page }: RowOwner) => lists.get(page)

/** Creates a new resource each time, so that a failed load never leaves another month's lines in place. */
export function loadPreviousLines({ page, api, record }: Pick<RowOwner, 'page' | 'api' | 'record'>) {
  const parameters: Parameter[] = [
    ['in_employee_id', 'int', record.employeeID],
    ['in_sell_month', 'varchar', monthBefore(record.sell_month)],
    ['in_trade_id', 'int', record.trade_id],
  ]
  const list = useResource(() => fetchRows(api, 'funclistquery_url', 'getlastmonthjxckc', parameters))
  lists.set(page, list)
  void list.load()
}

/** A product's closing stock in the previous month; if it has several lines, the last one counts. */
export const openingStock = (lines: readonly Row[], productId: unknown) =>
  [...lines].reverse().find(({ buy_product_id }) => productId && textOf(buy_product_id) === textOf(productId))
    ?.kc_num as string | number | undefined
