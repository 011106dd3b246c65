import { area, requestForm } from '../engine'

/** 自定义审批: any request in writing, approved by whomever each handler names next. */
export default requestForm({
  title: '自定义审批',
  table: 'oa_xs_zdy',
  fields: { zdysq: area('申请内容', { missing: '请填写申请内容！' }) },
  checks: [
    ['flow_title', '请填写请示标题!'],
    ['flow_archno', '请选择档案室!'],
  ],
  free: true,
  buttons: ['next', 'over', 'back', 'Dis', 'Del'],
  lock: 'finished',
  pages: { Apply: {}, Examine: {} },
})
