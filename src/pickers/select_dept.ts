import { picker, words } from './engine/definition'
import { fromFirstServer, fromFunction } from './engine/sources'

/** The firm's departments. */
export default picker({
  title: '选择部门',
  rows: {
    qelselect: fromFunction('funclistquery_url2', 'GetDepSelectByZJ', ({ typed }) => [
      ['in_dep_name', 'varchar', typed.in_dep_name],
    ]),
    select: fromFirstServer('Common/GetDepSelectByZJ', ({ typed }) => typed),
  },
  search: { in_dep_name: '部门名称' },
  text: ({ dep_name }) => words(dep_name),
  missing: '请选择部门！',
  callback: 'mDeptCallBack',
})
