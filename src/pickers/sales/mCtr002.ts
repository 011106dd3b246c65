import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { product } from '../parts/products'

/** Products with their prices from the sales data. The unit that the opener passes is ignored. */
export default pickerPage({
  ...product,
  rows: {
    qelselect: fromFunction('funclistquery_xspg_url', 'getcpindexbyzj_xs', {
      in_zj: 'text',
      in_accflag: ['text', () => '全部'],
      in_flag: ['integer', () => 1],
      in_lx: ['text', () => ''],
      in_unit_id: ['integer', () => 1],
      in_kf_id: ['integer', () => 0],
    }),
    select: fromLegacyServer('Common/GetCPIndexByZJ', ({ in_zj }) => ({
      in_zj,
      in_accflag: '全部',
      in_unit_id: 0,
      in_lx: '',
      in_kf_id: 0,
    })),
  },
  search: { in_zj: '助记码' },
  text: ({ cp_mc }) => joinTexts(cp_mc),
  note: ({ cp_gg, t_pfj }) => joinTexts(cp_gg, t_pfj && `${String(t_pfj)}元`),
  callback: 'mCtr002CallBack',
})
