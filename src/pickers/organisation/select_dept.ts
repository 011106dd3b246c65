/*
 * Lists departments by name in both folders. The typed in_dep_name goes to GetDepSelectByZJ either
 * way, as a typed function parameter or as a legacy request field.
 */
import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'

/** The firm's departments. */
export default pickerPage({
  title: '选择部门',
  rows: {
    qelselect: fromFunction('funclistquery_url2', 'GetDepSelectByZJ', { in_dep_name: 'varchar' }),
    select: fromLegacyServer('Common/GetDepSelectByZJ', ({ in_dep_name }) => ({ in_dep_name })),
  },
  search: { in_dep_name: '部门名称' },
  text: ({ dep_name }) => joinTexts(dep_name),
  required: '请选择部门！',
  callback: 'mDeptCallBack',
})
