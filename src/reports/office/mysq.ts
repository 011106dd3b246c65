/*
 * Lists the user's applications, fetched from a controller without parameters, with a search
 * control.
 */
import { fromController, report, time } from '../engine'

export default report({
  title: '我的申请',
  rows: { report: fromController('mybf', 'GetMyOASQInfo', []) },
  searchControl: 'search',
  columns: { flow_title: '标题', flow_name: '类型', status: '状态', make_date: time('申请时间') },
  emptyText: '还没有申请',
})
