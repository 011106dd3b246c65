import { textarea, datetime, legacyForm, terminal, text } from '../engine'
import { legacyActivity, promoted } from './parts/legacy'

/** 店员激励: an incentive for the shop assistants of one pharmacy. */
export default legacyForm({
  ...legacyActivity,
  title: '店员激励',
  flow: 'QEL_TESBO_YX_DYJL',
  controller: 'sales',
  members: { load: 'getdyjlinfo', add: 'AddStaffIncentives', update: 'UpdateStaffIncentives' },
  log: 'bdlx_yx_dyjl_logBuztype',
  fields: {
    ...terminal(
      '药店名称',
      { unit_name: 'unit_name', unit_id: 'unit_id' },
      { legacy: true, control: 'ydxz', post: ({ record }) => record.curUserStations },
    ),
    active_num: text('参加人数', { keyboard: 'numeric' }),
    ...promoted,
    active_date: datetime('活动时间', { control: 'hdsjpicker' }),
    active_memo: textarea('激励方案'),
  },
  saveControl: 'savebaseinfobtn',
  unsavedMessage: '请先保存基本信息！',
  pages: { StaffIncentivesApply: {}, StaffIncentivesApprove: { approves: true, lock: 'always' } },
})
