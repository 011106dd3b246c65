import { legacyHeaderChecksInNewWords, legacyForm } from '../engine'
import { hotline } from './parts/fields'

/** 总经理热线 (general manager's hotline) on the legacy server. */
export default legacyForm({
  title: '总经理热线',
  flow: 'QEL_TESBO_YX_ZJLLX',
  controller: 'zjllx',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  key: 'oa_zjllx_id',
  log: 'bdlx_yx_zjllx_logBuztype',
  removesFiles: 'Common/DelFile',
  fields: hotline,
  checks: legacyHeaderChecksInNewWords,
  unsavedMessage: '请保存基本信息！',
  pages: { Apply: {}, Examine: { approves: true } },
})
