/*
 * Lists for six forms what is entered and which requests the saves must send, then hands the table
 * to testSaves. Expected values are taken from the demo data through stored, mine and newest, so
 * keys are not written out here. The two check sheets and the daily plan share sheetSaves for
 * their first and second save; the forms with a terminal list share terminalOf.
 */
import {
  added,
  asText,
  called,
  mine,
  newest,
  photo,
  sentTo,
  started,
  startedWith,
  stored,
  testSaves,
  updated,
  type Entry,
  type Parameters,
} from '../../../tests/forms'

const weekly = '周绩效检查表'
/**
 * Reads a column of the demo period of class 周, so the expected key and name follow the demo data.
 */
const week = (column: string) => stored('pub_period', column, { period_class: '周' })
const periodChosen = { input: { period_name: weekly }, expectedText: { period_name: '至' } }

const periodsListed = (FuncName: string) => sentTo('function/list2', { FuncName, FucParms: [] })

/** The first save and the second of a sheet, each after its check for a duplicate. */
function sheetSaves(
  table: string,
  periods: string,
  check: [name: string, key: string],
  int: 'int' | 'integer',
  own: Parameters = {},
) {
  // The same parameters serve both saves and differ only in the key: 0 before the sheet exists,
  // then the key of the newest row. For oa_plan_zj the first name becomes in_oa_plan_zj_id.
  const parameters = (key: unknown): Parameters => ({
    [`in_${table}_id`]: [int, key],
    in_plan_period_id: [int, week('period_id')],
    in_period_name: ['varchar', week('period_name')],
    in_plan_lx: ['varchar', weekly],
    in_dep_id: [int, mine('dep_id')],
    in_dep_name: ['varchar', '浙江省区'],
    in_dep_code: ['varchar', ''],
    ...own,
    in_employee_no: ['varchar', 'A001'],
    in_employee_name: ['varchar', '陈晓雯'],
    in_dep_station_id: [int, mine('station_id')],
    in_dep_station_name: ['varchar', '杭州销售代表'],
    in_employee_id: [int, mine('employee_id')],
  })
  // The key goes along so that the second check can tell the sheet itself from another one of the
  // same post and period. Both callers pass a key name that ends in a space, which has to be kept.
  const checked = (key: unknown) =>
    sentTo(
      'function/list2',
      called(check[0], {
        [check[1]]: [int, key],
        in_dep_station_id: [int, mine('station_id')],
        in_period_id: [int, week('period_id')],
      }).body,
    )
  // The first save starts the workflow, while the second calls the table's edit procedure, for
  // example pro_oa_plan_zj_edit.
  return {
    ...periodChosen,
    expected: [periodsListed(periods), checked(0), startedWith(parameters(0))],
    secondSave: [checked(newest(table)), called(`pro_${table}_edit`, parameters(newest(table)))],
  }
}

/** The first demo row of a table belongs to last week's sheet. */
const reviewed = (table: string, parent: string, row: object) => {
  // Key and parent come from the demo row, so the update must leave it under its old sheet and not
  // move it to the new one.
  const key = stored(table, `${table}_id`)
  return updated(table, { [`${table}_id`]: key, [parent]: stored(table, parent), ...row }, key)
}

const review = {
  fact_jg: '28万',
  sum_jg: '58万',
  sum_jd: '48%',
  cy_analyse: '一家连锁延期',
  change_item: '提前对账',
}
const target = {
  kh_item_name: '新品铺货',
  item_qz: '12.5',
  pre_item_goal: '80家',
  item_goal: '20家',
  plan_sum_jg: '40家',
  plan_jd: '50%',
  plan_cl: '先铺连锁',
}
/**
 * Added rows belong to the sheet that the test has just started, hence newest and not stored.
 */
const ofSheet = { oa_plan_zj_id: newest('oa_plan_zj') }

/**
 * The flag is entered as the text 1 but must reach the procedure as the integer 1. Further steps
 * run after the two shared ones.
 */
const checkSheet = (more: NonNullable<Entry['steps']> = []): Entry => ({
  ...sheetSaves('oa_plan_zj', 'GetCurPubPeriodInfo', ['getishaveplanzj', 'in_plan_zj_id '], 'integer', {
    in_leader_flag: ['integer', 1],
  }),
  input: { ...periodChosen.input, leader_flag: '1' },
  steps: [
    {
      editRow: ['上期回顾', '销售回款'],
      input: review,
      expected: reviewed('oa_plan_zj_dtl', 'oa_plan_zj_id', {
        pub_kh_item_id: 0,
        kh_item_name: '销售回款',
        item_qz: '60',
        pre_item_goal: '120万',
        item_goal: '30万',
        fact_jd: '',
        item_df: '',
        ...review,
      }),
    },
    {
      addRow: '本期目标',
      input: target,
      expected: added('oa_plan_zj_dtl', { oa_plan_zj_dtl_id: 0, ...ofSheet, pub_kh_item_id: 0, ...target }),
    },
    ...more,
  ],
})

const done = { fact_content: '两场', fact_time: '1天半', fact_ys: '980.50' }
const activity = { active_memo: '社区义诊', plan_content: '两个社区', plan_time: '3天', plan_ys: '2000' }
const closed = { plan_finish_date: '周五', qm_status: '已完成', end_bz: '两家需复查' }
const item = {
  item_name: '对账',
  item_zrr: '吴俊杰',
  plan_rq: '月底',
  plan_goal: '全部核清',
  cur_goal: '核清一半',
}

const terminal = {
  terminal_name: '新开药房',
  terminal_lx: '隐型连锁',
  terminal_address: '武林路88号',
  trade_name: '华康医药',
  cp_mc: '银黄颗粒',
  change_memo: '重点跟进',
}
/**
 * Three forms store into the same detail table and differ in the parent column: oa_plan_ejdkh
 * gives oa_plan_ejdkh_id. Entering 银黄颗粒 must also bring its cp_id, as text.
 */
const terminalOf = (table: string) => ({
  addRow: '终端明细',
  input: terminal,
  expected: added('oa_hxzd_dtl', {
    oa_hxzd_dtl_id: 0,
    [`${table}_id`]: newest(table),
    trade_id: 0,
    terminal_id: 0,
    cp_id: asText(stored('xs_cp', 'cp_id', { cp_jc: '银黄颗粒' })),
    ...terminal,
  }),
})

testSaves({
  'qeljhzj/jhzjApply': checkSheet(),
  'qeljhzj1/jhzjApply': checkSheet([
    {
      editRow: ['上期活动', '店员培训'],
      input: done,
      expected: reviewed('oa_plan_zj_active', 'oa_plan_zj_id', {
        active_memo: '店员培训',
        plan_content: '三家连锁各一场',
        plan_time: '2天',
        plan_ys: '1500',
        ...done,
      }),
    },
    {
      addRow: '本期活动',
      input: activity,
      expected: added('oa_plan_zj_active', { oa_plan_zj_active_id: 0, ...ofSheet, ...activity }),
    },
  ]),
  'qelrcxdjh/Apply': {
    ...sheetSaves('oa_plan_2021', 'GetCurPubPeriodInfo1', ['getishaveplan2021', 'in_plan_sum_id '], 'int'),
    steps: [
      {
        editRow: ['上期回顾', '陈列检查'],
        input: closed,
        expected: reviewed('oa_plan_2021_dtl', 'oa_plan_2021_id', {
          item_name: '陈列检查',
          item_zrr: '陈晓雯',
          ...closed,
        }),
      },
      {
        addRow: '本期目标',
        input: item,
        expected: added('oa_plan_2021_dtl', {
          oa_plan_2021_dtl_id: 0,
          oa_plan_2021_id: newest('oa_plan_2021'),
          ...item,
        }),
      },
    ],
  },
  'qelejdkh/Apply': {
    input: { memo: '按区域分解' },
    expected: started({ memo: '按区域分解' }),
    steps: [terminalOf('oa_plan_ejdkh'), () => photo()],
  },
  'qelxdjhgz/Apply': {
    ...periodChosen,
    expected: started({
      plan_period_id: week('period_id'),
      plan_lx: weekly,
      period_name: week('period_name'),
    }),
    steps: [terminalOf('oa_hr_xdjhgz'), () => photo()],
  },
  'qelhyssq/Apply': {
    input: {},
    expectedText: { flow_title: '陈晓雯的会议室申请' },
    expected: started({}),
    steps: [terminalOf('oa_hxzd_sq')],
  },
})
