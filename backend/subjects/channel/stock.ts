/*
 * Keeps the monthly stock reports that shops hand in for a chain, each a header row with product
 * lines linked to it by the header's key. Both lookups start from one chain's reports and narrow
 * them by month, and the line procedures receive a test that tells whether a later month exists.
 * Months are compared as text. The seeding function writes a finished report for the previous
 * month, so the carry-over lookup has something to return.
 */
import { dayText } from '../../server/dates'
import { serverFunction } from '../../server/functions/function'
import { rowsOf } from '../../server/legacy/module'
import { authorship, type Person } from '../../server/people'
import { same, select, type Row, type Tables, type Value } from '../../server/tables'
import { lineProcedures } from './lines'

const table = 'oa_xs_trade_jxc'
const lines = { table: `${table}_dtl`, key: `${table}_dtl_id`, parent: `${table}_id` }

/**
 * Keeps the first seven characters, so "2024-03-15" gives "2024-03". Comparing these with >
 * follows the calendar only while dates start with a four-digit year and a two-digit month.
 */
const monthOf = (date: Value | undefined) => String(date).slice(0, 7)

const reportsOf = (tables: Tables, chain: Value | undefined) =>
  tables.rows(table).filter(({ trade_id = null }) => same(trade_id, String(chain)))

/** A later month has taken over its stock. */
const isCarriedOver = (report: Row, tables: Tables) =>
  reportsOf(tables, report.trade_id).some(
    ({ employee_id, sell_month }) =>
      employee_id === report.employee_id && monthOf(sell_month) > monthOf(report.sell_month),
  )

export const stockFunctions = {
  ...lineProcedures(
    table,
    {
      in_buy_product_name: 'varchar',
      in_buy_product_id: 'int',
      in_gj_num: 'int',
      in_dx_num: 'int',
      in_kc_num: 'int',
      in_sykc_num: 'int',
      in_memo: 'varchar',
    },
    isCarriedOver,
  ),
  getishaveoaxstradejxc1: serverFunction(
    { in_oa_xs_trade_jxc_id: 'int', in_unit_id: 'int', in_date: 'varchar', in_stationid: 'varchar' },
    ({ in_oa_xs_trade_jxc_id, in_unit_id, in_date, in_stationid }, { tables }) => {
      // The report being edited is left out by its own key; otherwise saving it again would count
      // as a duplicate of itself.
      const exists = reportsOf(tables, in_unit_id).some(
        ({ oa_xs_trade_jxc_id, sell_month, employee_stationid = null }) =>
          oa_xs_trade_jxc_id !== in_oa_xs_trade_jxc_id &&
          monthOf(sell_month) === monthOf(in_date) &&
          same(employee_stationid, in_stationid),
      )
      return { out_is: Number(exists) }
    },
  ),
  getlastmonthjxckc: serverFunction(
    { in_employee_id: 'int', in_sell_month: 'varchar', in_trade_id: 'int' },
    ({ in_employee_id, in_sell_month, in_trade_id }, { tables }) =>
      reportsOf(tables, in_trade_id)
        .filter(({ employee_id }) => employee_id === in_employee_id)
        .filter(({ sell_month }) => monthOf(sell_month) === monthOf(in_sell_month))
        .flatMap((report) => select(rowsOf(tables, lines, report[lines.parent]), 'buy_product_id kc_num')),
  ),
}

/** One chain has reported last month, so that this month's report has a stock to begin with. */
export function addStockReport(tables: Tables, author: Person) {
  const today = new Date()
  // Day 1 keeps the date from spilling into another month, and in January the month index of -1
  // rolls back to December of the year before.
  const month = new Date(today.getFullYear(), today.getMonth() - 1, 1)
  const { unit_id = 0, unit_name = '' } = tables.get('xs_unit', 'unit_name', '百姓缘大药房文三路店')
  const { oa_xs_trade_jxc_id = 0 } = tables.insert(table, lines.parent, {
    ...authorship(author),
    trade_id: unit_id,
    trade_name: unit_name,
    sell_month: dayText(month),
    month_text: `${month.getFullYear()}年${month.getMonth() + 1}月`,
  })
  for (const [cp_jc, kc_num] of Object.entries({ 感冒灵颗粒: 40, 复方丹参片: 4 })) {
    // The figures balance: 0 in hand plus 100 in, less 60 out, leaves 40 for the first product,
    // and 96 out leaves 4 for the second.
    tables.insert(lines.table, lines.key, {
      oa_xs_trade_jxc_id,
      buy_product_id: tables.get('xs_cp', 'cp_jc', cp_jc).cp_id ?? 0,
      buy_product_name: cp_jc,
      sykc_num: 0,
      gj_num: 100,
      dx_num: 100 - kc_num,
      kc_num,
      memo: '',
    })
  }
}
