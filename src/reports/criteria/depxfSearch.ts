import { firstDay, lastDay, departmentCriteria, yesterday } from '../parts/criteria'

/** A department's co-visits. */
export default departmentCriteria(
  'mSearchdepxfCallBack',
  { in_day1: firstDay('pfrqpicker1', yesterday), in_day2: lastDay('pfrqpicker2') },
  ['in_dep_id', 'in_day1', 'in_day2', 'in_employee_name'],
)
