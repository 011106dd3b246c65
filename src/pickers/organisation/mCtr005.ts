import { pickerPage, joinTexts } from '../engine/definition'
import { fixedRows, fromFunction } from '../engine/sources'

/** The latest months with sales data. */
const months = pickerPage({
  title: '选择销售月份',
  rows: {
    qelselect: fromFunction('funclistquery_xspg_url', 'getcursellmonth', { in_flag: ['integer', () => 14] }),
  },
  text: ({ month_text }) => joinTexts(month_text),
  refreshLabel: '最近有销售数据的月份',
  loadErrorMessage: '获取最近销售月份数据失败！',
  required: '请选择销售月份！',
  callback: 'mCtr005CallBack',
})

/** The legacy server has no such list, so this page offers sample rows. */
const samples = pickerPage({
  title: '选择人员',
  rows: {
    select: fixedRows(
      Array.from({ length: 10 }, (_, index) => ({ name: `张三${index + 1}`, num: index + 1, no: index + 1 })),
    ),
  },
  text: ({ name }) => joinTexts(name),
  single: true,
  returnsSingleRow: true,
  required: '请选择岗位！',
  callback: 'mCtr005CallBack',
})

export default { ...months, ...samples }
