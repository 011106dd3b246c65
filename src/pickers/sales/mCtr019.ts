import { pickerPage, joinTexts } from '../engine/definition'
import { fixedRows } from '../engine/sources'

/** The firm's product lines, plus two cost categories that have no product. */
const lines = [
  '感冒用药',
  '清热解毒用药',
  '止咳化痰用药',
  '心脑血管用药',
  '消化系统用药',
  '滋补用药',
  '妇科用药',
  '儿科用药',
  '抗感染用药',
  '解热镇痛用药',
  '维生素及营养品',
  '省区内部费用',
  '职能部门费用',
]

/** Product lines, for the lines of expenses and purchases. */
export default pickerPage({
  title: '选择产品线',
  rows: { qelselect: fixedRows(lines.map((line) => ({ cpmc: line, cpid: line }))) },
  text: ({ cpmc }) => joinTexts(cpmc),
  required: '请选择产品！',
  callback: 'mCtr019CallBack',
})
