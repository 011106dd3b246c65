import { textarea, text } from '../../engine'

/** The fields of a goods requisition, legacy and second-generation. */
export const requisition = {
  sh_address: textarea('收货地址', { required: '请录入收货地址!' }),
  shr: text('收货人', { required: '请录入收货人!' }),
  use_memo: textarea('用途', { required: '请录入用途!' }),
}

export const requisitionLines = {
  title: '领用明细',
  table: 'oa_wp_ly_dtl',
  fields: { wp_mc: text('物品名称'), wp_sl: text('物品规格'), dtl_memo: text('备注') },
}
