/*
 * Holds the fields of a customer order and of its goods lines, so that the form and the view can't
 * drift apart.
 */
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { number, rowPicker, terminal } from '../../engine'
import { searchableProduct } from './lines'

/** Shared by the customer order form and its read-only view. */

export const table = 'oa_xs_clientpurchase'

export const order = {
  title: '客户订单',
  sets: ['views'],
  fields: {
    ...rowPicker(
      '商业单位',
      { trade_name: 'unit_name', trade_id: 'unit_id' },
      { opener: newcommonOpeners.openmCtr021, args: () => ['ghdw', 0, 0] },
      { control: 'ghdw', required: '请录入商业单位!' },
    ),
    ...terminal(
      '终端名称',
      { terminal_name: 'unit_name' },
      { control: 'zddw', selectnum: 'zdmc', required: '请录终端名称!' },
    ),
    md_num: number('门店家数', { integer: true, required: '请录入门店家数!' }),
  },
}

/**
 * One line can hold a purchase and a gift. The stems keep their columns apart, as in
 * buy_product_id and gift_product_id. Nothing is required here, so any such check belongs to the
 * form using it.
 */
export const orderedGoods = {
  ...searchableProduct('进购产品规格', 'buy_product', { control: 'cppicker', searchControl: 'cpxz' }),
  buy_num: number('进购产品数量', { integer: true }),
  ...searchableProduct('赠品产品规格', 'gift_product', { control: 'cppicker2', searchControl: 'zpxz' }),
  gift_num: number('赠品产品数量', { integer: true }),
}
