import { ownCriteria, visitDay } from '../parts/criteria'

/** The user's visits of one day. */
export default ownCriteria('mSearchkhbfCallBack', { starttime: visitDay('startpicker') }, [
  'in_day:starttime',
])
