import { textarea, date, position, requestForm, text } from '../engine'

/** 外出申请: an employee asks to go out. */
export default requestForm({
  title: '外出申请',
  table: 'oa_hr_out',
  fields: {
    out_area: text('外出地点', { required: '请填写外出地点！' }),
    out_date: date('外出时间', { required: '请填写外出时间！', control: 'startdatepicker' }),
    back_date: date('返回时间', { control: 'enddateqpicker' }),
    out_memo: textarea('外出原因', { required: '请填写外出原因!' }),
    ...position({ address: 'back_gps_address', longitude: 'back_gps_jd', latitude: 'back_gps_wd' }),
  },
  pages: { Apply: {}, Examine: { lock: ['ended', 'cameBack'] } },
})
