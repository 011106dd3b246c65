import { inTable, recordForm, recordRows, rowList, shown } from '../engine'
import { order, orderedGoods, table } from './parts/order'

/** A customer order as the report of orders opens it: read-only, and without its flow. */
export default recordForm({
  ...order,
  key: `${table}_id`,
  sending: inTable(table),
  initialKey: ({ page }) => page.extras.pkid,
  // No order is begun here.
  begins: async () => undefined,
  lists: {
    chanplist: rowList({
      title: '订单明细',
      table: `${table}_dtl`,
      fields: {
        ...orderedGoods,
        terminal_name: shown('终端名称'),
        md_num: shown('门店数量'),
        memo: shown('备注'),
      },
      store: recordRows({ parent: `${table}_id` }),
    }),
  },
  lock: 'always',
  onePage: true,
  pages: { view: {} },
})
