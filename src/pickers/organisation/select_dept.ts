import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'

/** The firm's departments. */
export default pickerPage({
  title: '选择部门',
  rows: {
    qelselect: fromFunction('funclistquery_url2', 'GetDepSelectByZJ', ({ inputs }) => [
      ['in_dep_name', 'varchar', inputs.in_dep_name],
    ]),
    select: fromLegacyServer('Common/GetDepSelectByZJ', ({ inputs }) => inputs),
  },
  search: { in_dep_name: '部门名称' },
  text: ({ dep_name }) => joinTexts(dep_name),
  required: '请选择部门！',
  callback: 'mDeptCallBack',
})
