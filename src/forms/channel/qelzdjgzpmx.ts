import { number, requestForm, rowList, text } from '../engine'
import { deleteByProcedure } from './parts/deletion'
import { procedureLines } from './parts/lines'
import { order, orderedGoods, table } from './parts/order'

/** 客户订单: what a terminal orders through a trade company, and the gifts that go with it. */
export default requestForm({
  ...order,
  table,
  checks: [['flow_title', '请填写请示标题!']],
  lists: {
    chanplist: rowList({
      title: '订单明细',
      table: `${table}_dtl`,
      fields: { ...orderedGoods, rebate_je: number('返利金额', { integer: true }), memo: text('备注') },
      checks: [
        ['buy_product_name', '请填写进购产品规格'],
        ['buy_num', '请填写进购产品数量'],
        ['gift_product_name', '请填写赠品产品数量'],
        ['gift_num', '请填写赠品产品数量'],
      ],
      lockChoicesOnEdit: true,
      store: procedureLines(table, {
        buy_product_name: 'varchar',
        buy_product_id: 'int',
        gift_product_name: 'varchar',
        gift_product_id: 'int',
        buy_num: 'int',
        gift_num: 'int',
        memo: 'varchar',
        rebate_je: 'int',
      }),
    }),
  },
  distributes: 'only',
  onDelete: deleteByProcedure(table),
  photos: { saveType: 1 },
  pages: { Apply: {}, Examine: {} },
})
