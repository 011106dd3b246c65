/*
 * Searches posts by the typed memo, sending only that field of the page's state, and returns the
 * selection to mLYGWCallBack.
 */
import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'

/** Posts for which the firm hires. */
export default pickerPage({
  title: '选择录用岗位',
  rows: { select: fromLegacyServer('Common/GetLYGWList', ({ dep_station_memo }) => ({ dep_station_memo })) },
  search: { dep_station_memo: '岗位' },
  text: ({ dep_station_memo }) => joinTexts(dep_station_memo),
  required: '请选择岗位！',
  callback: 'mLYGWCallBack',
})
