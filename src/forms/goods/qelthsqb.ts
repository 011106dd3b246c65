import { textarea, headerChecks, requestForm } from '../engine'
import { company } from './parts/company'
import { batchLines } from './parts/productLines'

/** 退货申请: products are to be taken back from a commercial company. */
export default requestForm({
  title: '退货申请',
  table: 'oa_xs_thsq',
  sets: ['views'],
  fields: { ...company, memo: textarea('备注') },
  columns: ['memo', 'unit_id', 'unit_name'],
  checks: headerChecks,
  lists: { xsjgwglist: batchLines('退货明细', 'oa_xs_thsq') },
  pages: { Apply: {}, Examine: {} },
})
