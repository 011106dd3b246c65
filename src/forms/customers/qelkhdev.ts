import { textarea, choice, datetime, requireFiles, number, requestForm, terminal, text } from '../engine'
import { terminalReport, terminalOptions, noPictureMessage, terminalCheck } from './parts/report'

/** 新客户开发: a representative reports newly won stores at a terminal. */
export default requestForm({
  title: '新客户开发',
  ...terminalReport('oa_client_dev', {
    unit_lx: 'varchar',
    dev_num: 'integer',
    jh_rq: 'varchar',
    jh_cp: 'varchar',
    jh_num: 'varchar',
    jh_trade: 'varchar',
  }),
  fields: {
    ...terminal(
      '核心终端',
      { unit_name: 'unit_name', unit_id: 'unit_id', unit_lx: 'cur_level' },
      terminalOptions,
    ),
    unit_lx: choice('终端类型', { items: ['门店', '连锁'], control: 'zdpicker' }),
    dev_num: number('开发家数', { integer: true }),
    jh_cp: textarea('进货明细'),
    jh_num: text('进货数量'),
    jh_trade: text('进货渠道'),
    jh_rq: datetime('填写日期', { control: 'pfrqpicker' }),
  },
  checks: [
    terminalCheck,
    ['unit_lx', '请录入终端类型!'],
    ['dev_num', '请填写开发家数!'],
    ['jh_cp', '请录入进货明细!'],
    ['jh_rq', '请填写填写日期！'],
  ],
  before: { next: (form) => form.record.unit_lx === '连锁' && requireFiles(noPictureMessage)(form) },
  pages: { Apply: {} },
})
