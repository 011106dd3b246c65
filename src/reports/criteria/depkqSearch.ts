import { firstDay, lastDay, departmentCriteria } from '../parts/criteria'

/** A department's attendance. */
export default departmentCriteria(
  'mSearchdepkqCallBack',
  { in_day1: firstDay('pfrqpicker1'), in_day2: lastDay('pfrqpicker2') },
  ['in_dep_id', 'in_employee_name', 'in_day1', 'in_day2'],
)
