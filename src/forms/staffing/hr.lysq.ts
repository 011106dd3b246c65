import { commonOpeners } from '../../core/navigation/pickerOpeners'
import { textarea, legacyHeaderChecks, legacyForm, rowPicker } from '../engine'

/** 录用申请: asks that a candidate who has been interviewed be hired for a post. */
export default legacyForm({
  title: '录用申请',
  flow: 'QEL_TESBO_HR_LYSQ',
  controller: 'hr',
  members: { load: 'getdetail', add: 'AddLYSQ', update: 'UpdateLYSQ' },
  log: 'bdlx_yx_lysq_logBuztype',
  removesAll: true,
  fields: {
    ...rowPicker(
      '面试评估',
      { employee_name: 'employee_name', pub_employee_recuit_id: 'pub_employee_recuit_id' },
      { opener: commonOpeners.openmMSPG, args: () => ['mspg', 0] },
      { control: 'mspg' },
    ),
    ...rowPicker(
      '录用岗位',
      { to_dep_station_name: 'dep_station_memo', to_dep_station_id: 'dep_station_id' },
      { opener: commonOpeners.openmLYGW, args: () => ['lygw', 0] },
      { control: 'lygw' },
    ),
    qz_jg: textarea('取证结果', { required: '请填写取证结果!' }),
    health_status: textarea('健康情况', { required: '请填写健康情况!' }),
  },
  checks: [
    ...legacyHeaderChecks,
    ['employee_name', '请选择面试评估人员!'],
    ['to_dep_station_id', '请选择录用岗位!'],
  ],
  unsavedMessage: '请先保证基本信息！',
  saveLabel: '保存基本信息',
  saveControl: 'savebaseinfobtn',
  pages: {
    lysqApply: { heading: '录用申请表' },
    lysqApprove: { heading: '录用申请审批', approves: true, lock: 'always' },
  },
})
