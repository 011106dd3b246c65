import { date, fromFunction, withUser, report } from '../engine'

export default report({
  title: '公告',
  rows: {
    // The parameter is named for a department, and takes the employee's number.
    qelreport: withUser(
      fromFunction('funclistquery_url2', 'GetMyOAGGL', { in_dep_id: ['varchar', 'employeeNO'] }),
    ),
  },
  columns: { title: '标题', make_man: '发布人', make_date: date('日期'), content: '内容' },
  emptyText: '还没有公告',
})
