import { textarea, datetime, legacyForm, position, text } from '../engine'

/** 外出申请 (legacy): a request to go out. */
export default legacyForm({
  title: '外出申请',
  flow: 'QEL_TESBO_HR_WCSQ',
  controller: 'wcsq',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  key: 'oa_hr_out_id',
  log: 'bdlx_yx_wcsq_logBuztype',
  logAfter: 'opening',
  fields: {
    out_area: text('外出地点', { required: '请填写外出地点！' }),
    out_date: datetime('外出时间', { required: '请填写外出时间！', control: 'startdatepicker' }),
    back_date: datetime('返回时间', { control: 'enddateqpicker' }),
    out_memo: textarea('外出原因', { required: '请填写外出原因!' }),
    ...position({ address: 'back_gps_address', longitude: 'back_gps_jd', latitude: 'back_gps_wd' }),
  },
  pages: {
    Apply: {},
    Examine: {
      approves: true,
      steps: ['next', 'over'],
      // An approver may correct the texts, but not the applicant's times or position.
      readonly: ['out_date', 'back_date', 'back_gps_address'],
      lock: { header: 'always', files: 'always' },
    },
  },
})
