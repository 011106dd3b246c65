import { textarea, requireFiles, custom, requestForm } from '../engine'
import LinkedLeave from './parts/LinkedLeave.vue'

/** 销假申请: an employee reports back from an approved leave, with proof where its type needs one. */
export default requestForm({
  title: '销假申请',
  table: 'oa_hr_rest_xj',
  fields: {
    oa_hr_rest_id: custom(LinkedLeave, '', { label: '休假单', control: 'xzxj', required: '请选择申请单！' }),
    bz: textarea('备注'),
  },
  before: { next: requireFiles('请上传证明！') },
  pages: { Apply: {}, Examine: { lock: { rows: 'submitted' } } },
})
