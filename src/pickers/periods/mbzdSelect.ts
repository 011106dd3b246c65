import { pickerPage, joinTexts } from '../engine/definition'
import { fromFunction, fromTable } from '../engine/sources'
import { period } from '../parts/periods'

const periods = fromFunction('funclistquery_url', 'getcurmbzlperiodinfo')

/** Assessment indicators (考核指标). */
const goalItems = pickerPage(
  {
    title: '选择考核指标',
    rows: { qelselect: fromTable('pub_kh_item_2022') },
    text: ({ kh_item_name }) => joinTexts(kh_item_name),
    note: ({ kh_standard }) => joinTexts(kh_standard),
    required: '请选择考核指标！',
    callback: 'mbjhCallBack',
  },
  ['views'],
)

/** Periods for which goals are set (目标制定). */
export default { ...pickerPage({ ...period, rows: { qelselect: periods, select: periods } }), ...goalItems }
