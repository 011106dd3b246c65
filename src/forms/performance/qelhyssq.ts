import { kept, requestForm, shown } from '../engine'
import { hintAtClosedRows } from '../parts/closedRows'
import { terminalRows } from '../parts/terminalRows'

/** 会议室申请. It is numbered and stored as a request for core terminals, and the server has no columns for a room. */
export default requestForm({
  title: '核心终端新增申请',
  heading: '会议室申请',
  table: 'oa_hxzd_sq',
  sets: ['views'],
  // The post is only sent back once it has been read.
  fields: {
    dep_station_id: kept(undefined),
    dep_station_name: shown('商务代表', { initial: undefined, when: (record) => !!record.dep_station_name }),
  },
  lists: { chanplist: terminalRows('oa_hxzd_sq_id') },
  opened: hintAtClosedRows,
  unsaved: '请先保存基本信息！',
  pages: {
    Apply: { buttons: ['next', 'Dis', 'term', 'Del'] },
    Examine: { lock: { record: 'ended', rows: 'ended', files: 'submitted' } },
  },
})
