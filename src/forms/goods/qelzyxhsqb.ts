import { textarea, headerChecks, requestForm, text } from '../engine'
import { company } from './parts/company'
import { batchLines } from './parts/productLines'

/** 赠药销毁费用申请: the fee for destroying gift medicine that a commercial company holds. */
export default requestForm({
  title: '赠药销毁费用申请',
  table: 'oa_fee_zyxhfy',
  sets: ['views'],
  fields: {
    ...company,
    xhdw: text('销毁单位'),
    xh_fee: text('销毁费用(元)', { keyboard: 'decimal' }),
    memo: textarea('备注'),
  },
  columns: ['memo', 'unit_id', 'unit_name', 'xhdw', 'xh_fee'],
  checks: headerChecks,
  lists: { xsjgwglist: batchLines('销毁明细', 'oa_fee_zyxhfy') },
  pages: { Apply: {}, Examine: {} },
})
