import { area, date, text } from '../../engine'

/** The fields of a purchase request for consumables, in both generations. */
export const purchase = {
  fee_item: text('费用项目', { missing: '请录入费用项目!' }),
  dh_date: date('要求到货时间', { missing: '请录入要求到货时间!' }),
  cg_memo: area('采购原因', { missing: '请录入采购原因!' }),
  other_memo: area('其他要求'),
  sh_address: area('收货地址'),
}

/** The amount is a budget that the applicant enters; it need not be quantity times price. */
export const purchaseLines = {
  title: '请购明细',
  table: 'oa_wp_cg_sq_dtl',
  fields: {
    wp_mc: text('物品名称'),
    wp_gg: text('物品规格'),
    cg_num: text('采购数量', { keys: 'decimal' }),
    cg_dj: text('预算单价', { keys: 'decimal' }),
    cp_je: text('预算金额(元)', { keys: 'decimal' }),
  },
}

export const noPurchaseLines = '请填写请购明细！'
