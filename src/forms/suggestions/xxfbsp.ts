import { legacyForm } from '../engine'
import { message } from './parts/fields'

/** 信息发布 (approval of a portal message) on the legacy server. */
export default legacyForm({
  title: '信息发布',
  flow: 'QEL_TESBO_XXFB_XXFB',
  controller: 'xxfb',
  members: { load: 'getdetail' },
  log: 'bdlx_yx_khbf_logBuztype',
  fileKind: '信息发布申请',
  fields: message,
  pages: { Examine: { approves: true, lock: 'always' } },
})
