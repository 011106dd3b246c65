import { month } from '../../fields'
import { ownCriteria } from '../parts/criteria'

/** The user's sales of one month. */
export default ownCriteria(
  'mSearchyxsmxCallBack',
  { searchMonth: month('月份', { control: 'monthpicker', required: '请选择月份！' }) },
  ['in_month:searchMonth'],
)
