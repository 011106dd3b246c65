import { clock, date, place, type Column } from '../engine'

const status = (label: string): Column => ({ label, tone: (value) => (value === '正常' ? 'good' : 'bad') })

/** A day's check-in and check-out. */
export const punches = {
  shows: {
    work_date: date('日期'),
    in_work_time: clock('签到'),
    in_flag: status('签到状态'),
    in_work_addr: place('签到地点'),
    out_work_time: clock('签退'),
    out_flag: status('签退状态'),
    out_work_addr: place('签退地点'),
  },
  photos: { key: 'oa_work_inout_id', kinds: ['上班签到', '下班签退'], firstName: '考勤' },
}
