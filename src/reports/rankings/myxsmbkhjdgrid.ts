/*
 * Requests the assessment for a department and period. A dep_id from the criteria wins even as an
 * empty string, since ?? falls back to in_dep_id just for null or undefined.
 */
import { textOf } from '../../core/utils/values'
import { quantity } from '../engine'
import { ranked, ranking } from '../parts/rankings'
import { salesSearch } from '../parts/sales'

/** Posts or departments ranked by assessment score; by default within the user's department. */
export default ranking({
  title: '绩效进度',
  criteria: salesSearch('myxsmbSearch', ''),
  query: [
    'getoaxsmbkhjdmmorder ',
    {
      in_dep_id: ['integer', ({ dep_id, in_dep_id }) => dep_id ?? in_dep_id],
      in_period_id: ['varchar', 'zqid'],
      in_lx: ['varchar', 'lx'],
      in_fl: ['varchar', 'fl'],
      in_object_id: 'integer',
    },
  ],
  describeCriteria: ({ lx, fl, zq, employeeDeptName }) => [lx, fl, zq, employeeDeptName],
  columns: { ...ranked, up_dep: '上级部门', dep_name: '部门', df: quantity('得分', { width: 5 }) },
  // The searched period travels along under other names, so the breakdown opens on the same one.
  rowLink: ({ object_id }, { zqid, zq }) => [
    'myxsmbkhjdlist',
    { period_id: zqid, period_name: zq, stationid: textOf(object_id) },
  ],
})
