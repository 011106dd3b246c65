import { recordRows, requestForm, rowList } from '../engine'
import { requisition, requisitionLines } from './parts/requisition'

/** 物品领用: an employee asks for goods to be handed out and delivered. */
export default requestForm({
  title: '物品领用',
  table: 'oa_wp_ly',
  fields: requisition,
  columns: ['use_memo', 'shr', 'sh_address'],
  checks: [['flow_title', '请填写请示标题!']],
  lists: { chanplist: rowList({ ...requisitionLines, store: recordRows({ parent: 'oa_wp_ly_id' }) }) },
  distributes: 'only',
  pages: { Apply: { photos: { saveType: 1 } }, Examine: { lock: ['finished', 'cameBack'] } },
})
