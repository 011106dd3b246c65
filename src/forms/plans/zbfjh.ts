import { legacyForm, hiddenKey } from '../engine'
import { legacyWeek, visits } from './parts/week'

/** 周拜访计划 (weekly visit plan) on the legacy server. */
export default legacyForm({
  title: '周拜访计划',
  flow: 'QEL_TESBO_YX_ZHOUBFJH',
  controller: 'zbfjh',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  returnedFields: ['zbfjhid', 'in_sp_id'],
  log: 'bdlx_yx_zbfjh_logBuztype',
  removesAll: true,
  fields: {
    // The server sets it with the first save, which leaves nothing unsaved.
    zbfjhid: hiddenKey('', { saved: false, loaded: true }),
    ...legacyWeek('拜访周期', '请选择'),
    ...visits,
  },
  checks: [['periodID', '请选择拜访周期！']],
  pages: { Apply: { unsavedMessage: '请先保存基本信息！' }, Examine: { approves: true, lock: 'always' } },
})
