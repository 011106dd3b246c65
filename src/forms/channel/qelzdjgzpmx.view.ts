import { inTable, recordForm, recordRows, rowList, display } from '../engine'
import { order, orderedGoods, table } from './parts/order'

/** A customer order as the report of orders opens it: read-only, and without its flow. */
export default recordForm({
  ...order,
  key: `${table}_id`,
  recordApi: inTable(table),
  initialKey: ({ page }) => page.extras.pkid,
  // This page never creates an order.
  loadInitial: async () => undefined,
  lists: {
    chanplist: rowList({
      title: '订单明细',
      table: `${table}_dtl`,
      fields: {
        ...orderedGoods,
        terminal_name: display('终端名称'),
        md_num: display('门店数量'),
        memo: display('备注'),
      },
      store: recordRows({ parent: `${table}_id` }),
    }),
  },
  lock: 'always',
  onePage: true,
  pages: { view: {} },
})
