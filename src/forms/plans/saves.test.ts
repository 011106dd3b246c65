/*
 * Pairs the input of each plan's Apply page with the requests its saves must send, and hands the
 * whole table to `testSaves`. The legacy modules `rbfjh`, `zbfjh` and `zxfjh` take their
 * expectations from `legacySaves`, which covers the add and the later update, while the other four
 * expect a started flow. Input and expectation mostly share the same constants, so changing one
 * constant moves both.
 */
import {
  added,
  asText,
  called,
  legacyModel,
  member,
  newest,
  photo,
  press,
  reply,
  started,
  stored,
  testSaves,
  updated,
} from '../../../tests/forms'

/**
 * The expected week is the newest one in `pub_period`, so the tests hold only while that row is
 * also the week that `chosenWeek` picks.
 */
const nextWeek = (column: string) => newest('pub_period', column, { period_class: '周' })
const monday = new Date()
// `(getDay() + 6) % 7` counts the days since Monday, with Sunday as 6. From Wednesday the 14th
// this gives 14 + 7 - 2 = 19, the next Monday; from Sunday the 18th, 18 + 7 - 6 = 19 too.
monday.setDate(monday.getDate() + 7 - ((monday.getDay() + 6) % 7))
/**
 * The `sv` locale writes the local date as YYYY-MM-DD; `toISOString` would use UTC and could name
 * another day.
 */
const chosenWeek = `${monday.toLocaleDateString('sv')}至`
const week = { periodid: nextWeek('period_id'), periodname: nextWeek('period_name') }
const legacyWeek = { periodID: asText(week.periodid), periodName: week.periodname }

const visits = { d1: '市一医院', d2: '省中医院', d3: '九洲大药房', d4: '海王星辰', d5: '华东医药' }
const covisits = Object.fromEntries(
  [1, 2, 3, 4, 5].flatMap((day) => [
    [`d${day}xfr`, `第${day}位代表`],
    [`d${day}xfnr`, `第${day}家医院`],
  ]),
)

const day = { jh_date: '2026-12-30', plan_period_id: 0, period_name: '', plan_lx: '日' }
const dayTitle = '陈晓雯日拜访问计划(2026-12-30)'
const visit = { visit_object: '市一医院王主任', visit_goal: '介绍新规格' }
/**
 * The key is 0 because the row is new; its parent is the plan that the first save has just stored.
 */
const ofDay = { oa_day_visit_jh_dtl_id: 0, oa_day_visit_jh_id: newest('oa_day_visit_jh') }
const ofMonth = { oa_xs_ybfjh_id: newest('oa_xs_ybfjh') }
const extraDay = { day: '2028-02-12 晚', weekday: '周六', unit: '科室会' }
/**
 * No step adds this row, so it must already exist once the month has been saved.
 */
const leapDay = stored('oa_xs_ybfjh_dtl', 'oa_xs_ybfjh_dtl_id', { day: '2028-02-29' })
const unsigned = { UseOAuthInfoToSave: false }

/** A legacy plan is added, then updated with the keys it received. */
const legacySaves = (module: string, table: string, fields: object, keys: Record<string, unknown>) => ({
  expected: member(`${module}/addMainInfo`, legacyModel({ ...fields, ...keys })),
  secondSave: member(
    `${module}/updateMainInfo`,
    legacyModel({
      ...fields,
      ...Object.fromEntries([...Object.keys(keys), 'in_sp_id'].map((key) => [key, newest(table, key)])),
      isNew: false,
    }),
  ),
})

const expectNextShows = (message: string) => async () => {
  await press('nextbtn')
  await reply(message)
}

const filing = { in_sp_caption: '下周协访', in_arch_name: '人事档案室' }

// A chosen month is sent as its first day, `2028-02` becoming `2028-02-01`. In `qelzbfjh` the
// refusal has to be checked before `photo()` runs, since the attachment is what lifts it.
testSaves({
  'qelrbfjh/Apply': {
    input: { jh_date: '2026-12-30' },
    expected: started(day),
    expectedText: { flow_title: dayTitle },
    steps: [
      {
        addRow: '拜访明细',
        input: { ...visit, visit_way: '夜访' },
        expected: added('oa_day_visit_jh_dtl', { ...ofDay, ...visit, visit_way: '夜访' }, unsigned),
      },
    ],
  },
  'qelybfjh/Apply': {
    input: { jh_date: '2028-02' },
    expected: [
      started({ jh_date: '2028-02-01' }),
      called('pro_oa_sczbfjh', {
        in_id: ['integer', newest('oa_xs_ybfjh')],
        'period text': ['text', '2028-02-01'],
      }),
    ],
    steps: [
      {
        editRow: ['每日计划', '2028-02-29'],
        input: { unit: '市一医院' },
        expected: updated(
          'oa_xs_ybfjh_dtl',
          { oa_xs_ybfjh_dtl_id: leapDay, ...ofMonth, day: '2028-02-29', weekday: '星期二', unit: '市一医院' },
          leapDay,
        ),
      },
      {
        addRow: '每日计划',
        input: extraDay,
        expected: added('oa_xs_ybfjh_dtl', { oa_xs_ybfjh_dtl_id: 0, ...ofMonth, ...extraDay }, unsigned),
      },
    ],
  },
  'qelzbfjh/Apply': {
    input: { periodname: chosenWeek, ...visits },
    expected: started({ ...week, ...visits }),
    steps: [expectNextShows('请上传附件后转下一步！'), () => photo()],
  },
  'qelzxfjh/Apply': {
    input: { periodname: chosenWeek, ...covisits, flow_archname: '人事档案室' },
    expected: started({ ...week, ...covisits }),
  },
  'rbfjh/Apply': {
    input: { jh_date: '2026-12-30' },
    ...legacySaves(
      'rbfjh',
      'oa_day_visit_jh',
      { ...day, in_sp_caption: dayTitle },
      { oa_day_visit_jh_id: 0 },
    ),
    steps: [
      expectNextShows('请填写目拜访明细！'),
      { addRow: '拜访明细', input: visit, expected: member('rbfjh/addSubInfo', { ...ofDay, ...visit }) },
    ],
  },
  'zbfjh/Apply': {
    input: { periodName: chosenWeek, ...visits },
    ...legacySaves('zbfjh', 'first_zbfjh', { ...legacyWeek, ...visits }, { buzPKID: 0, zbfjhid: '' }),
  },
  'zxfjh/Apply': {
    input: { periodName: chosenWeek, ...covisits, ...filing },
    ...legacySaves(
      'zxfjh',
      'first_zxfjh',
      { ...legacyWeek, ...covisits, ...filing, in_arch_code: 'DA04' },
      { buzPKID: 0 },
    ),
  },
})
