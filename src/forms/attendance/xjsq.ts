/*
 * Defines the legacy leave request, which is saved through controller members. Changes to the
 * dates or half days fill in missing half days, and the length in days and hours is computed from
 * all four values.
 */
import { GetSJLX } from '../../core/api/lookups'
import { legacyClasses } from '../../core/legacy/lookups'
import { textarea, choice, date, legacyForm, hidden, hiddenKey, display } from '../engine'
import { leaveDays, leaveHours, leaveTimeChecks } from './parts/leave'

/**
 * Used both as the source of the computed length and as the trigger for the defaults.
 */
const time = ['rest_start_date', 'startType', 'rest_end_date', 'endType']

/** 休假申请 (legacy): a leave request. */
export default legacyForm({
  title: '休假申请',
  flow: 'QEL_TESBO_HR_XJSQ',
  controller: 'xjsq',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  log: 'bdlx_yx_xjsq_logBuztype',
  fields: {
    rest_lx: choice('休假类型', {
      control: 'xjlxpicker',
      items: () => legacyClasses('OA|RESTLX'),
      storesText: true,
      // Keeps the chosen type's text in a second field: picking 病假 also sets rest_lx_text to 病假.
      toValues: ({ text }) => ({ rest_lx_text: text }),
    }),
    rest_lx_text: hidden('请选择'),
    rest_start_date: date('开始日期', { control: 'startdatepicker' }),
    startType: choice('开始时段', { control: 'starttypepicker', items: GetSJLX }),
    rest_end_date: date('结束日期', { control: 'enddateqpicker' }),
    endType: choice('结束时段', { control: 'endtypepicker', items: GetSJLX }),
    rest_day_num: display('休假天数', { computed: { from: time, value: leaveDays } }),
    rest_time_num: hiddenKey('', { computed: { from: time, value: leaveHours } }),
    rest_memo: textarea('休假原因'),
  },
  checks: [['rest_lx', '请选择休假类型!'], ...leaveTimeChecks],
  onChange({ record }, field) {
    if (!time.includes(field)) return
    // Only an empty half day is filled, so an earlier choice stays. With both defaults, the first
    // and last day count in full.
    record.startType ||= '上午'
    record.endType ||= '下午'
  },
  unsavedMessage: '请先保证基本信息！',
  pages: { Apply: {}, Examine: { approves: true, lock: 'always' } },
})
