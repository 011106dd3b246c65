/*
 * Searches posts by one typed text: the whole typed state goes to the server, and the chosen row
 * to mLYGWCallBack.
 */
import { picker, words } from './engine/definition'
import { fromFirstServer } from './engine/sources'

/** Posts for which the firm hires. */
export default picker({
  title: '选择录用岗位',
  rows: { select: fromFirstServer('Common/GetLYGWList', ({ typed }) => typed) },
  search: { dep_station_memo: '岗位' },
  text: ({ dep_station_memo }) => words(dep_station_memo),
  missing: '请选择岗位！',
  callback: 'mLYGWCallBack',
})
