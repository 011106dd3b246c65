/*
 * Declares a request form with one medicine and a list of chains, whose lines stay locked until
 * the request has been saved.
 */
import { textarea, choice, number, recordRows, requestForm, rowList, text } from '../engine'

/**
 * The check compares numbers, because entered values can be text: `'10' > '9'` is false, but 10 >
 * 9 is true and refuses the line. Equal numbers pass. `updateChecks` applies it to edits too,
 * which is when an approver enters `sphs`.
 */
const chanplist = rowList({
  title: '领用明细',
  table: 'oa_vwzyly_dtl',
  fields: {
    lsmc: text('连锁名称'),
    jhsl: text('进货数量', { keyboard: 'decimal' }),
    zyzc: text('赠药政策'),
    sqhs: number('申请盒数', { initial: 0 }),
    sphs: number('审批盒数', { initial: 0 }),
  },
  checks: [['sphs', '审批盒数不能大于申请盒数！', (approved, { sqhs }) => Number(approved) > Number(sqhs)]],
  updateChecks: true,
  store: recordRows({ parent: 'oa_vwzyly_id' }),
})

/** 澄羽赠药领用: gift medicine in one pack size, with the boxes for each chain. */
export default requestForm({
  title: '澄羽赠药领用',
  table: 'oa_vwzyly',
  fields: {
    medic: choice('药品', {
      items: ['复方岚竹合剂10ml*12', '复方岚竹合剂10ml*18', '复方岚竹合剂150ml/盒'],
      control: 'lxpicker',
      required: '请填选择药品！',
    }),
    memo: textarea('备注'),
  },
  lists: { chanplist },
  unsavedMessage: '请先保存基本信息！',
  lock: { untilSaved: true },
  pages: { Apply: {}, Examine: {} },
})
