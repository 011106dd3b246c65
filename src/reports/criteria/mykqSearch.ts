import { firstDay, lastDay, ownCriteria, yesterday } from '../parts/criteria'

/** The user's own records in a date range. */
export default ownCriteria(
  'mSearchmykqCallBack',
  { starttime: firstDay('startpicker', yesterday), endtime: lastDay('endpicker') },
  ['in_day1:starttime', 'in_day2:endtime'],
)
