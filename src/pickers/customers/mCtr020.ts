/*
 * Turns a constant list of names into picker rows, with each name used as both the `value` and the
 * `khdwlx` field.
 */
import { pickerPage, joinTexts } from '../engine/definition'
import { fixedRows } from '../engine/sources'

const types = ['连锁', '单店', '一级医院', '二级医院', '三级医院', '社区医院', '经销商', '分销商']

/** Types of customer units (客户单位类型). */
export default pickerPage({
  title: '选择单位类型',
  rows: { qelselect: fixedRows(types.map((type) => ({ value: type, khdwlx: type }))) },
  text: ({ khdwlx }) => joinTexts(khdwlx),
  required: '请选择产品！',
  callback: 'mCtr020CallBack',
})
