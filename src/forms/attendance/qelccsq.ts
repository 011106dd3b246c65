import { DateDiff, day } from '../../core/utils/dates'
import { textarea, date, requestForm, display, text } from '../engine'

/** The length of a trip, including its first and its last day. */
const tripDays = (start: unknown, end: unknown) =>
  start && end ? DateDiff(day(start), day(end), 'days') + 1 : ''

/** 出差申请: an employee applies for a business trip. */
export default requestForm({
  title: '出差申请',
  table: 'oa_hr_trip',
  fields: {
    trip_area: text('出差地点'),
    trip_date: date('开始日期', { control: 'startdatepicker' }),
    trip_end_date: date('结束日期', { control: 'enddateqpicker' }),
    trip_day_num: display('出差天数', {
      computed: { from: ['trip_date', 'trip_end_date'], value: tripDays },
    }),
    trip_vehicle: text('交通工具'),
    trip_together_man: text('同行人员'),
    trip_memo: textarea('出差事由'),
    fact_day_num: text('实际天数', { keyboard: 'decimal' }),
  },
  periods: [['trip_date', 'trip_end_date']],
  pages: {
    Apply: {},
    Examine: { lock: ['ended', 'cameBack'] },
  },
})
