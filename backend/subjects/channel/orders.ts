/*
 * Sets up the order table's line procedures and writes sample orders through the same table names.
 * Each sample is a record followed by one line, which needs the id returned by the first insert.
 */
import { inDays, timeText } from '../../server/dates'
import { authorship, type Person } from '../../server/people'
import type { Tables } from '../../server/tables'
import { lineProcedures } from './lines'

const table = 'oa_xs_clientpurchase'

export const orderFunctions = lineProcedures(table, {
  in_buy_product_name: 'varchar',
  in_buy_product_id: 'int',
  in_gift_product_name: 'varchar',
  in_gift_product_id: 'int',
  in_buy_num: 'int',
  in_gift_num: 'int',
  in_memo: 'varchar',
  in_rebate_je: 'int',
})

export function addOrders(tables: Tables, author: Person) {
  // The index sets both age and size: the first order is from today with 12 shops, the second from
  // yesterday with 7.
  for (const [ago, terminal_name] of ['百姓缘大药房文三路店', '康寿堂大药房城西店'].entries()) {
    const { oa_xs_clientpurchase_id = 0 } = tables.insert(table, `${table}_id`, {
      ...authorship(author),
      terminal_name,
      trade_name: '浙江华康医药有限公司',
      md_num: 12 - ago * 5,
      make_date: timeText(inDays(-ago)),
    })
    // Each order takes the product at its own index; if there is none, the line gets id 0 and an
    // empty name.
    const { cp_id = 0, cp_jc = '' } = tables.rows('xs_cp')[ago] ?? {}
    tables.insert(`${table}_dtl`, `${table}_dtl_id`, {
      oa_xs_clientpurchase_id,
      buy_product_id: cp_id,
      buy_product_name: cp_jc,
      buy_num: 200,
      gift_product_id: cp_id,
      gift_product_name: cp_jc,
      gift_num: 10,
      rebate_je: 0,
      memo: '',
    })
  }
}
