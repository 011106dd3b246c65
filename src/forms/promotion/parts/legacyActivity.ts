import { legacyHeaderChecksInNewWords, hidden, takeUsersPosts } from '../../engine'
import { wx_flag } from './activity'

/** Shared by the two legacy activity requests. */

/** The controller expects the whole record back, including the dates it has formatted. */
export const legacyFields = {
  wx_flag,
  active_start_display: hidden(''),
  active_end_display: hidden(''),
  yb_start_display: hidden(''),
  yb_end_display: hidden(''),
}

export const legacyActivity = {
  controller: 'dxhd',
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  key: 'oa_xs_dxhd_id',
  log: 'bdlx_xs_dxhd_logBuztype',
  removesFiles: 'Common/DelFile',
  removesAll: true,
  checks: legacyHeaderChecksInNewWords,
  pages: {
    Apply: { unsavedMessage: '请保存基本信息！', onLoad: takeUsersPosts },
    Examine: { approves: true, readonly: ['active_end'], onLoad: takeUsersPosts },
  },
} as const
