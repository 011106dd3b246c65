import { getMyInfo } from '../../../core/firstserver'
import { kept, type FirstHeader } from '../../engine'
import { evenTick, wx_flag } from './activity'

/** What the two activity requests of the first generation share beside their fields. */

/** The controller takes the whole record back, also the dates as it has written them out. */
export const firstFields = {
  wx_flag,
  active_start_display: kept(''),
  active_end_display: kept(''),
  yb_start_display: kept(''),
  yb_end_display: kept(''),
}

type Opened = { record: FirstHeader & { wx_flag: number } }

/** Terminals are chosen among those of the user, who need not be the applicant. */
async function takeOwnPosts({ record }: Opened) {
  record.stationString = (await getMyInfo())?.stationString ?? record.stationString
}

export const firstActivity = {
  controller: 'dxhd',
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  key: 'oa_xs_dxhd_id',
  log: 'bdlx_xs_dxhd_logBuztype',
  removesFiles: 'Common/DelFile',
  removesAll: true,
  checks: [
    ['in_arch_code', '请选择档案室!'],
    ['in_sp_caption', '请填写请示标题!'],
  ],
  pages: {
    Apply: { unsaved: '请保存基本信息！', opened: takeOwnPosts },
    Examine: {
      approves: 'edits',
      closes: ['active_end'],
      opened(form: Opened) {
        evenTick(form)
        return takeOwnPosts(form)
      },
    },
  },
} as const
