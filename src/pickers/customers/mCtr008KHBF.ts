import { terminalPicker } from '../parts/terminals'

/** The units that a post may visit. */
export default terminalPicker('mCtr048KHBFCallBack', {
  qelselect: ['getbfunitbydepstationid_xs', 'text'],
  select: 'GetKBZDList',
})
