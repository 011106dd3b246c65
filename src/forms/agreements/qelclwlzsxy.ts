import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import {
  date,
  headerChecks,
  requireFiles,
  products,
  recordRows,
  requestForm,
  terminal,
  text,
} from '../engine'
import { controlsOf, planAmounts } from './parts/rows'

/** 陈列及物料展示合作协议: a terminal, here Party A, displays the firm's products and material for a fee. */
export default requestForm({
  title: '陈列及物料展示合作协议',
  table: 'oa_xs_wlzshxy',
  fields: {
    ...terminal(
      '甲方单位名称',
      { zdmc: 'unit_name', zdid: 'unit_id' },
      { control: 'zdmc', required: '请填写甲方单位名称!' },
    ),
    ...products(
      '产品名称',
      { cpmc: 'cp_jc', cpid: 'cp_id' },
      {
        opener: newcommonOpeners.xs_hd_cljwlcp,
        control: 'cpsel',
        selectnum: 'zdmc',
        required: '请填写产品名称!',
      },
    ),
    hzkssj: date('合作开始日期', { control: 'startdatepicker', required: '请填写合作开始日期!' }),
    hzjssj: date('合作结束日期', { control: 'enddatepicker', required: '请填写合作结束日期!' }),
    fy: text('合作期物料展示费', { required: '请填写合作期物料展示费!', keyboard: 'decimal' }),
    scjg: text('首次进购合作产品数', { required: '请填写首次进购合作产品数!', keyboard: 'numeric' }),
    ecjg: text('二次进购合作产品数', { required: '请填写二次进购合作产品数!', keyboard: 'numeric' }),
  },
  columns: ['zdmc', 'zdid', 'cpid', 'cpmc', 'hzkssj', 'hzjssj', 'fy', 'scjg', 'ecjg'],
  checks: headerChecks,
  periods: [['hzkssj', 'hzjssj']],
  lists: {
    jhlist: {
      ...planAmounts,
      table: 'oa_xs_wlzshxy_jhje',
      key: 'oa_xs_wlzshxy_jhje_id',
      controls: controlsOf('jh'),
      store: recordRows({ parent: 'oa_xs_wlzshxy_id' }),
    },
  },
  before: { next: requireFiles('请拍照上传协议书后转下一步') },
  lock: { rows: 'ended' },
  sets: ['views'],
  pages: { Apply: {}, Examine: {} },
})
