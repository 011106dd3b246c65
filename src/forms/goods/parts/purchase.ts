import { textarea, date, text } from '../../engine'

/** The fields of a purchase request for consumables, legacy and second-generation. */
export const purchase = {
  fee_item: text('费用项目', { required: '请录入费用项目!' }),
  dh_date: date('要求到货时间', { required: '请录入要求到货时间!' }),
  cg_memo: textarea('采购原因', { required: '请录入采购原因!' }),
  other_memo: textarea('其他要求'),
  sh_address: textarea('收货地址'),
}

/** The amount is a budget that the applicant enters; it need not be quantity times price. */
export const purchaseLines = {
  title: '请购明细',
  table: 'oa_wp_cg_sq_dtl',
  fields: {
    wp_mc: text('物品名称'),
    wp_gg: text('物品规格'),
    cg_num: text('采购数量', { keyboard: 'decimal' }),
    cg_dj: text('预算单价', { keyboard: 'decimal' }),
    cp_je: text('预算金额(元)', { keyboard: 'decimal' }),
  },
}

export const noPurchaseLines = '请填写请购明细！'
