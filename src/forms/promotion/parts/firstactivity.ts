import { firstFiling, kept, takeUsersPosts } from '../../engine'
import { wx_flag } from './activity'

/** What the two activity requests of the first generation share beside their fields. */

/** The controller takes the whole record back, also the dates as it has written them out. */
export const firstFields = {
  wx_flag,
  active_start_display: kept(''),
  active_end_display: kept(''),
  yb_start_display: kept(''),
  yb_end_display: kept(''),
}

export const firstActivity = {
  controller: 'dxhd',
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  key: 'oa_xs_dxhd_id',
  log: 'bdlx_xs_dxhd_logBuztype',
  removesFiles: 'Common/DelFile',
  removesAll: true,
  checks: firstFiling,
  pages: {
    Apply: { unsaved: '请保存基本信息！', opened: takeUsersPosts },
    Examine: { approves: true, lock: { fields: ['active_end'] }, opened: takeUsersPosts },
  },
} as const
