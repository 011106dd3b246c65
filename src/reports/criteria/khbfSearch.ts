import { ofOneself, visitDay } from '../parts/criteria'

/** The user's visits of one day. */
export default ofOneself('mSearchkhbfCallBack', { starttime: visitDay('startpicker') }, ['in_day:starttime'])
