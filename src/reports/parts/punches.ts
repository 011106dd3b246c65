/*
 * Describes a day's attendance record for reuse in reports: its columns, with statuses coloured
 * through `tones`, and the settings for its photos.
 */
import { clock, date, type Column } from '../engine'

const tones: Record<string, 'good' | 'bad'> = {
  正常: 'good',
  迟到: 'bad',
  早退: 'bad',
  未签到: 'bad',
  未签退: 'bad',
}
/**
 * A status missing from `tones`, such as 请假, gives `undefined` and so no tone.
 */
const status = (label: string): Column => ({ label, tone: (value) => tones[String(value)] })

/** A day's check-in and check-out. */
export const punches = {
  columns: {
    work_date: date('日期'),
    in_work_time: clock('签到'),
    in_flag: status('签到状态'),
    in_work_addr: '签到地点',
    out_work_time: clock('签退'),
    out_flag: status('签退状态'),
    out_work_addr: '签退地点',
  },
  photos: { key: 'oa_work_inout_id', formTypes: ['上班签到', '下班签退'], legacyName: '考勤' },
}
