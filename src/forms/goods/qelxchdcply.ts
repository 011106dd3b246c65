/*
 * Declares a request form with the delivery details in its header and a list of products, each
 * line starting with a preset product.
 */
import { textarea, headerChecks, requestForm, rowList, text } from '../engine'
import { lineProduct, productLinesOf } from './parts/productLines'

/**
 * Change the preset's name and key together: the picker finds the current product by 381, even if
 * the list names it differently. The checks run in their own order, `mdsl` before `lsmc`, not in
 * that of the fields.
 */
const xsjgwglist = rowList({
  ...productLinesOf('oa_xchd_cp'),
  title: '领用明细',
  fields: {
    ...lineProduct({ initial: '复方岚竹合剂（澄羽）10＊6', noKey: 381 }),
    ly_num: text('领用盒数', { keyboard: 'numeric' }),
    lsmc: text('连锁名称'),
    mdsl: text('门店数量', { keyboard: 'numeric' }),
  },
  checks: [
    ['ly_num', '领用盒数不能为空，请录入!'],
    ['mdsl', '门店数量不能为空，请录入!'],
    ['lsmc', '连锁名称不能为空，请录入!'],
  ],
})

/** 消促产品领用: boxes of products for the consumer promotions of chains. */
export default requestForm({
  title: '消促产品领用',
  table: 'oa_xchd_cp',
  fields: {
    fhdw: text('发货单位', { required: '请填写发货单位!' }),
    fhdz: textarea('发货地址', { required: '请填写发货地址!' }),
    shr: text('收货人', { required: '请填写收货人!' }),
    lxfs: text('联系方式', { required: '请填写联系方式!' }),
  },
  checks: headerChecks,
  lists: { xsjgwglist },
  pages: { Apply: {}, Examine: {} },
})
