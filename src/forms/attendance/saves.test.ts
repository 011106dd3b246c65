/*
 * Fills in the attendance forms and compares what their saves send with what is expected. Each
 * entry is keyed by form and page and gives the input, the expected request and sometimes
 * displayed texts, later steps or a second save. The constants above the table are spread into
 * both input and expectation, so a changed value stays the same on both sides. Forms of the newer
 * kind expect a started flow, the legacy ones a call to a controller member.
 */
import {
  legacyModel,
  here,
  member,
  mine,
  newest,
  noKey,
  photo,
  press,
  started,
  stored,
  testSaves,
  updated,
} from '../../../tests/forms'
import { formatDate } from '../../core/utils/dates'

/**
 * Counts back in whole days of 86,400,000 milliseconds from now.
 */
const daysAgo = (days: number) => formatDate(new Date(Date.now() - days * 86_400_000), 'yyyy-MM-dd')
/**
 * Relative to today, so the period always ends yesterday. Both are computed once, so input and
 * expectation agree even if the run passes midnight.
 */
const [from, to] = [daysAgo(30), daysAgo(1)]

const out = { out_area: '杭州', out_date: '2026-12-30', back_date: '2026-12-31', out_memo: '拜访客户' }
/**
 * The legacy form has datetime fields, so its dates carry a time. They must come after the spread
 * to replace the plain ones.
 */
const outAt = { ...out, out_date: '2026-12-30 09:00', back_date: '2026-12-30 17:30' }
/**
 * Expected only, never typed: pressing refreshaddr fills these in.
 */
const position = {
  back_gps_address: here.address,
  back_gps_jd: here.longitude,
  back_gps_wd: here.latitude,
}
/**
 * The day count is left out because the form computes it: the 28th to the 30th is 2 days apart,
 * plus 1, so 3. The actual days are 4, so that the two can't be confused.
 */
const trip = {
  trip_area: '宁波',
  trip_date: '2026-12-28',
  trip_end_date: '2026-12-30',
  trip_vehicle: '高铁',
  trip_together_man: '周敏',
  trip_memo: '参加订货会',
  fact_day_num: '4',
}
/**
 * The type must not be 协同拜访 here, since that would turn the 6 into 1.
 */
const visits = { sq_lx: '客户拜访', sq_rq: '2026-12-24', bf_num: '8', sq_yy: '客户临时外出', plan_num: '6' }
/**
 * The Apply page adds these two columns itself.
 */
const appeal = { ...visits, dep_id: mine('dep_id'), leader_flag: 0 }
const leave = {
  rest_lx: '病假',
  rest_start_date: '2026-12-28',
  rest_end_date: '2026-12-30',
  rest_memo: '感冒',
}
/**
 * Half days have camel-case names in the legacy form, so they can't go into the shared part.
 */
const legacyLeave = { ...leave, startType: '下午', endType: '上午' }
/**
 * Afternoon of the 28th to morning of the 30th: half a day, a full day and another half make 2
 * days, with no hours left over.
 */
const counted = { rest_day_num: 2, rest_time_num: 0 }
/**
 * What a second save must carry: the key and flow id that the first one created, and isNew turned
 * off.
 */
const savedBefore = (table: string, key: string) => ({
  [key]: newest(table, key),
  in_sp_id: newest(table, 'in_sp_id'),
  isNew: false,
})
/**
 * Finds the punch record by the memo that the edit step typed, as its id isn't known beforehand.
 */
const explained = (column: string) => newest('oa_work_inout', column, { report_memo: '忘记打卡' })

testSaves({
  'qelwcsq/Apply': {
    input: { ...out, refreshaddr: press },
    expected: started({ ...out, ...position }),
    expectedText: { back_gps_address: here.address },
  },
  'qelbfkqss/Apply': {
    input: { bf_rq: '2026-12-24', lx_memo: '手机没有信号', flow_archname: '人事档案室' },
    expected: started({ bf_rq: '2026-12-24', lx_memo: '手机没有信号' }),
  },
  'qelccsq/Apply': {
    input: trip,
    expected: started({ ...trip, trip_day_num: 3 }),
    expectedText: { trip_day_num: '3' },
  },
  'qelbfxfss/Apply': {
    input: visits,
    expected: started(appeal),
    expectedText: { flow_title: '陈晓雯拜访异常(2026-12-24)' },
  },
  'qelhr/kqssApply': {
    input: { sskssj: from, ssjssj: to, flow_archname: '人事档案室' },
    expected: started({ sskssj: from, ssjssj: to }),
    steps: [
      {
        editRow: ['考勤记录', '迟到'],
        input: { report_memo: '忘记打卡' },
        expected: updated(
          'oa_work_inout',
          {
            oa_work_inout_id: explained('oa_work_inout_id'),
            workdate: explained('work_date'),
            checkinflag: '迟到',
            checkoutflag: explained('out_flag'),
            report_memo: '忘记打卡',
          },
          explained('oa_work_inout_id'),
        ),
      },
    ],
  },
  'qelxjsq/Apply': {
    input: { ...leave, starttype: '下午', endtype: '上午' },
    expected: started({ ...leave, starttype: '下午', endtype: '上午', ...counted }),
    expectedText: { rest_day_num: '2' },
  },
  'qelsqxj/Apply': {
    input: { oa_hr_rest_id: '病假', bz: '已痊愈' },
    expected: started({
      oa_hr_rest_id: stored('oa_hr_rest', 'oa_hr_rest_id', { rest_lx: '病假', approvestatus: 6 }),
      bz: '已痊愈',
    }),
    steps: [() => photo()],
  },
  'wcsq/Apply': {
    input: { ...outAt, refreshaddr: press },
    expected: member('wcsq/addMainInfo', legacyModel({ ...outAt, ...position, oa_hr_out_id: 0 })),
    secondSave: member(
      'wcsq/updateMainInfo',
      legacyModel({ ...outAt, ...position, ...savedBefore('oa_hr_out', 'oa_hr_out_id') }),
    ),
    expectedText: { back_gps_address: here.address },
  },
  'xjsq/Apply': {
    input: legacyLeave,
    expected: member(
      'xjsq/addMainInfo',
      legacyModel({ ...legacyLeave, rest_lx_text: '病假', ...counted, buzPKID: 0 }),
    ),
    secondSave: member(
      'xjsq/updateMainInfo',
      legacyModel({
        ...legacyLeave,
        rest_lx_text: '病假',
        ...counted,
        ...savedBefore('first_xjsq', 'buzPKID'),
      }),
    ),
  },
  'hr/kqssApply': {
    input: {
      SSKSSJ: from,
      SSJSSJ: to,
      in_sp_caption: '考勤申诉',
      in_arch_name: '人事档案室',
      in_sp_man: '李静',
    },
    expected: member(
      'hr/AddKQSS',
      legacyModel({
        SSKSSJ: from,
        SSJSSJ: to,
        in_sp_caption: '考勤申诉',
        in_arch_name: '人事档案室',
        in_arch_code: 'DA04',
        in_sp_man: '李静',
        buzPKID: noKey,
      }),
    ),
    steps: [
      {
        editRow: ['考勤异常信息', '迟到'],
        input: { report_memo: '忘记打卡' },
        expected: member('hr/UpdateKQSSMX', {
          oa_work_inout_id: explained('oa_work_inout_id'),
          report_memo: '忘记打卡',
        }),
      },
    ],
  },
})
