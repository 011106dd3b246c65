import { requireRows, products, requestForm } from '../engine'
import { chainChecksOf, requireComplete } from './parts/checks'
import { chain } from './parts/fields'
import { proposal } from './parts/record'
import { controlsOf, planAmounts, recommendations } from './parts/rows'

/** 单店控销合作申请: proposes controlled sales through one store. */
export default requestForm({
  ...proposal('单店控销合作申请', {
    ...products(
      '合作产品',
      { cp_names: 'cp_jc', cp_ids: 'cp_id' },
      { control: 'cpsel', selectnum: 'zdmc', emptyValues: { cp_ids: '' } },
    ),
    ...chain,
  }),
  checks: chainChecksOf('client_qy_man', 'start_date', 'end_date'),
  lists: {
    jhlist: { ...planAmounts, controls: controlsOf('jh') },
    tjlist: { ...recommendations, actions: [] },
  },
  before: { next: [requireRows('jhlist', '请填写进货额约定'), requireComplete] },
  lock: 'ended',
  pages: { Apply: {}, Examine: {} },
})
