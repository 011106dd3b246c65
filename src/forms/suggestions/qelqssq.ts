import { requestForm } from '../engine'
import { requestText } from './parts/fields'

/** 自定义审批: a free-form request, for which each handler chooses the next approver. */
export default requestForm({
  title: '自定义审批',
  table: 'oa_xs_zdy',
  fields: { zdysq: requestText },
  checks: [
    ['flow_title', '请填写请示标题!'],
    ['flow_archno', '请选择档案室!'],
  ],
  free: true,
  buttons: ['next', 'over', 'back', 'Dis', 'Del'],
  lock: { record: 'finished', files: 'ended' },
  pages: { Apply: { distributes: 'only' }, Examine: {} },
})
