import { legacyHeaderChecksInNewWords, legacyForm } from '../engine'
import { covisits, legacyWeek } from './parts/week'

/** 周协访计划 (weekly co-visit plan) on the legacy server. */
export default legacyForm({
  title: '周协访计划',
  flow: 'QEL_TESBO_YX_ZHOUXFJH',
  controller: 'zxfjh',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  log: 'bdlx_yx_zxfjh_logBuztype',
  removesFiles: 'Common/DelFile',
  removesAll: true,
  fields: { ...legacyWeek('协访周期'), ...covisits },
  checks: legacyHeaderChecksInNewWords,
  pages: { Apply: { unsavedMessage: '请保存基本信息！' }, Examine: { approves: true, lock: 'always' } },
})
