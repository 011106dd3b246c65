/*
 * Builds the product list that the signing pages share, with its rows stored under oa_qy_id.
 */
import { product, recordRows, rowList, display, text } from '../../engine'

/**
 * Pages pass this to requireRows, as the list itself doesn't insist on having a line.
 */
export const noLines = '请填写签约产品明细！'

const amount = (label: string) => text(label, { keyboard: 'decimal' })

/** The products under contract. Rows are not validated and may be empty. */
export const lines = (options?: Parameters<typeof product>[2]) =>
  rowList({
    title: '签约产品',
    table: 'oa_qy_dtl',
    fields: {
      ...product(
        '产品',
        { goods_name: 'cp_jc', good_id: 'cp_id', goodsstype: 'cp_gg' },
        { control: 'cpnamepicker', ...options },
      ),
      goodsstype: display('规格'),
      kh_kc: amount('约定库存'),
      kh_dj: amount('考核单价1'),
      kh_dj2: amount('考核单价2'),
      gh_dj: amount('供货价'),
    },
    store: recordRows({ parent: 'oa_qy_id' }),
  })
