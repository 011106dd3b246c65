import { legacyHeaderChecksInNewWords, legacyForm } from '../engine'
import { suggestion } from './parts/fields'

/** 建议提报 (suggestion) on the legacy server. */
export default legacyForm({
  title: '建议提报',
  flow: 'QEL_TESBO_YX_SUGGEST',
  controller: 'suggest',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  key: 'oa_suggest_id',
  log: 'bdlx_yx_suggest_logBuztype',
  removesFiles: 'Common/DelFile',
  fileKind: '建议提报表',
  fields: suggestion,
  checks: legacyHeaderChecksInNewWords,
  unsavedMessage: '请保存基本信息！',
  pages: { Apply: {}, Examine: { approves: true } },
})
