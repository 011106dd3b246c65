/*
 * Calculates what the terminals of a post have bought in a month and keeps a sheet of these sales
 * by product. salesOf is the common source: two requests return its rows directly, and the sheet
 * adds them up and stores the sums on first read. Later updates find a stored row by its key and
 * enter further figures beside the calculated ones.
 */
import { dayText } from '../server/dates'
import { serverFunction } from '../server/functions/function'
import { fractionalInt } from '../server/functions/parameters'
import { modelService } from '../server/legacy/call'
import { employeeOf } from '../server/people'
import { refuse } from '../server/responses'
import { object, text } from '../server/schema'
import type { Subject } from '../server/subject'
import { hashOf, same, type Row, type Tables } from '../server/tables'

/**
 * Quantity times the product's price, rounded to two decimals: 12 at 3.456 gives 41.47.
 */
const worth = (xs_num: number, { t_pfj }: Row) => Math.round(xs_num * Number(t_pfj) * 100) / 100

/** What a post's terminals have bought in a month; empty for future months. */
function salesOf(tables: Tables, post: string | number, month: string) {
  // The form has to be checked first, since the next comparison is one of plain strings.
  if (!/^\d{4}-\d\d$/.test(month)) refuse(`“${month}”不是月份`)
  // A month sorts before its own days: '2024-05' is less than '2024-05-12' and passes, while
  // '2024-06' is greater and gives an empty list.
  if (month > dayText(new Date())) return []
  const units = tables.rows('xs_unit').filter(({ station_id = null }) => same(station_id, post))
  return units.flatMap(({ unit_name }) =>
    tables
      .rows('xs_cp')
      .slice(0, 4)
      .map((product) => {
        const { cp_jc = '', cp_gg } = product
        // The quantity comes from a hash of month, unit and product, so the same question gets the
        // same figure again. The remainder is below 290, which keeps it at 299 or less.
        const xs_num = 10 + (hashOf(`${month}${unit_name}${cp_jc}`) % 290)
        return { unit_name, cp_jc, cp_gg, xs_num, xs_je: worth(xs_num, product) }
      }),
  )
}

/** The same by product. The rows are written on first read, since figures are entered beside them. */
const volume = serverFunction({ station_id: 'varchar', rq: 'varchar' }, ({ station_id, rq }, { tables }) => {
  // A function and not a value, because the rows must be read again after the inserts below.
  const kept = () => tables.rows('sale_tj_mx').filter((row) => row.station_id === station_id && row.rq === rq)
  // Once rows are kept, the sales stay empty, every sum below is 0 and nothing is inserted twice.
  // A date such as '2024-05-15' is cut to the month that salesOf accepts.
  const sales = kept().length ? [] : salesOf(tables, station_id, rq.replace(/-15$/, ''))
  for (const product of tables.rows('xs_cp')) {
    const { cp_jc = null } = product
    // Adds up the product over all units of the post. A product without sales gives 0 and gets no
    // row.
    const xs_num = sales.reduce((sum, sale) => sum + (sale.cp_jc === cp_jc ? sale.xs_num : 0), 0)
    const figures = { xs_num, xs_je: worth(xs_num, product), ss_xs_num: null, ss_xs_je: null }
    if (xs_num) tables.insert('sale_tj_mx', 'sale_tj_mx_id', { station_id, rq, cp_jc, ...figures })
  }
  // Kept rows go out as one JSON string; without any, an object takes its place.
  return [{ res: kept().length ? JSON.stringify(kept()) : { UnityType: 2 } }]
})

/** A representative's own sales and orders. */
export default {
  functions: {
    getsalestjmxbystationid: volume,
    pro_update_sales_tj_mx: serverFunction(
      { mx_id: 'int', xs_je: fractionalInt, xs_num: 'int' },
      ({ mx_id, xs_je, xs_num }, { tables }) => {
        // Touches only the two ss_ columns, which were null at the insert, so the calculated
        // figures remain for comparison.
        Object.assign(tables.get('sale_tj_mx', 'sale_tj_mx_id', mx_id), {
          ss_xs_je: xs_je,
          ss_xs_num: xs_num,
        })
        return { out_result: 1 }
      },
    ),
  },
  salesFunctions: {
    GetEffuseSalesmanTjForOA: serverFunction(
      { in_employee_id: 'int', in_date: 'varchar' },
      ({ in_employee_id, in_date }, { tables, people }) =>
        salesOf(tables, employeeOf(people, in_employee_id).station_id, in_date),
    ),
  },
  legacyServices: {
    'yxsmx/GetyxsmxList': modelService(object({ in_date: text }), ({ in_date }, { tables, user }) =>
      salesOf(tables, user.station_id, in_date),
    ),
  },
} satisfies Subject
