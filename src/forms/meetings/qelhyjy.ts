/*
 * Sets up the monthly meeting record, in which one choice of period fills both meet_period_name
 * and meet_period_id, and the new name then leads to a proposed title.
 */
import { hidden, period, display, text } from '../engine'
import { proposeTitle } from '../parts/title'
import { meetingRecord } from './parts/meeting'
import { meetingDate } from './parts/meetingDate'

export default meetingRecord('月会', {
  fields: {
    ...period(
      '会议周期',
      'GetYHZQ',
      { meet_period_name: 'text', meet_period_id: 'value' },
      {
        control: 'yhzq',
        noKey: 0,
        required: '请填写会议周期',
        // A choice also names the record after the applicant's department.
        dependsOn: ({ record }) => record.employeeName,
      },
    ),
    meet_fs: display('会议方式', { initial: '集中式面对面', required: '请填写会议方式' }),
    meet_address: text('会议地点', { required: '请填写会议地点' }),
    meet_date: meetingDate('召开时间', { control: 'zksj', required: '请填写召开时间' }),
    meet_time: hidden('0'),
    meet_status: hidden(1),
  },
  // Other fields leave the title alone. For the department 浙江省区 it is that name, the period's name
  // and 会议记录.
  onChange({ record }, field) {
    if (field === 'meet_period_name')
      proposeTitle(record, `${record.employeeDeptName}${record.meet_period_name}会议记录`)
  },
})
