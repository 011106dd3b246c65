import { legacyForm } from '../engine'
import { requestText } from './parts/fields'

/** 自定义审批 (free-form request) on the legacy server. */
export default legacyForm({
  title: '自定义审批',
  flow: 'QEL_TESBO_YX_ZDYQS',
  controller: 'qssq',
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  key: 'qsid',
  log: 'bdlx_yx_qssq_logBuztype',
  removesFiles: 'Common/DelFile',
  nextPage: 'nextstepnew',
  fields: { in_memo: requestText },
  checks: [
    ['in_sp_caption', '请填写请示标题!'],
    ['in_arch_code', '请选择档案室!'],
  ],
  pages: { Apply: { unsavedMessage: '请保存基础信息！' }, Examine: { approves: true, lock: 'always' } },
})
