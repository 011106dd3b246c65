import { departmentCriteria, visitDay } from '../parts/criteria'

/** A department's visits of one day. */
export default departmentCriteria('mSearchdepbfCallBack', { in_day: visitDay('pfrqpicker') }, [
  'in_dep_id',
  'in_day1:in_day',
  'in_employee_name',
])
