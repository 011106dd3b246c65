import { textarea, group, requestForm, text } from '../engine'
import { cooperation, cooperationFields } from './parts/display'

/** 陈列及物料展示合作申请: a terminal shows the firm's products and materials in its stores for a fee. */
export default requestForm({
  ...cooperation('oa_xs_wlzshz'),
  title: '陈列及物料展示合作申请',
  fields: {
    ...cooperationFields,
    ...group('店员与引流', {
      jlzc: textarea('店员奖励政策', { required: '请填写店员奖励政策!' }),
      dypxfy: text('店员培训费用', { required: '请填写店员培训费用!' }),
      zdylfy: text('驻店引流费用', { required: '请填写驻店引流费用!' }),
    }),
  },
})
