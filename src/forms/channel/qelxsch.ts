import {
  applicantButtons,
  textarea,
  headerChecks,
  hiddenKey,
  products,
  recordRows,
  requestForm,
  rowList,
  display,
  terminal,
  text,
} from '../engine'

/** 产品窜货举报: products were found on sale outside their sales region. */
export default requestForm({
  title: '产品窜货举报',
  table: 'oa_xs_ch',
  sets: ['views'],
  fields: {
    ...terminal(
      '终端名称',
      { unit_name: 'unit_name', unit_id: 'unit_id' },
      { control: 'zdmc', noKey: 0, required: '请填写终端名称!' },
    ),
    unit_address: text('终端地址'),
    ch_memo: textarea('备注'),
    ch_status: hiddenKey(0),
  },
  columns: ['unit_id', 'unit_name', 'unit_address', 'ch_memo', 'ch_status'],
  checks: headerChecks,
  lists: {
    tjlist: rowList({
      title: '窜货明细',
      table: 'oa_xs_ch_dtl',
      fields: {
        ...products(
          '产品规格',
          { cp_jc: 'cp_jc', cp_id: 'cp_id' },
          { control: 'cpxz', multi: 0, noKey: 0, required: '产品规格不能为空，请选择!' },
        ),
        cp_ph: text('批号'),
        cp_num: text('数量', { keyboard: 'numeric' }),
        cp_zgm: display('监管码', { saved: false, visible: ({ cp_zgm }) => !!cp_zgm }),
        ch_dtl_memo: text('备注'),
      },
      controls: ['addtj', 'addtjconcel', 'addtjsave'],
      store: recordRows({ parent: 'oa_xs_ch_id', keyless: true, ordered: true }),
    }),
  },
  lock: { rows: 'submitted' },
  buttons: applicantButtons,
  unsavedMessage: '请保存基本信息！',
  pages: { Apply: {}, Examine: {} },
})
