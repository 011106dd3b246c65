import { kept, period, shown, text } from '../engine'
import { meetingRecord } from './parts/meeting'
import { meetingDate } from './parts/meetingDate'

export default meetingRecord('月会', {
  fields: {
    ...period(
      '会议周期',
      'GetYHZQ',
      { meet_period_name: 'text', meet_period_id: 'value' },
      { control: 'yhzq', noKey: 0, missing: '请填写会议周期' },
    ),
    meet_fs: shown('会议方式', { initial: '集中式面对面', missing: '请填写会议方式' }),
    meet_address: text('会议地点', { missing: '请填写会议地点' }),
    meet_date: meetingDate('召开时间', { control: 'zksj', missing: '请填写召开时间' }),
    meet_time: kept('0'),
    meet_status: kept(1),
  },
  changed({ record }, field) {
    if (field === 'meet_period_name')
      record.flow_title = `${record.employeeDeptName}${record.meet_period_name}会议记录`
  },
})
