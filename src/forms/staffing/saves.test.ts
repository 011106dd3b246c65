/*
 * Pairs what a user enters on seven request pages with the server calls that saving must produce.
 * The table passed to `testSaves` is keyed by page path, and the fixtures above it are shared
 * between `input` and `expected`, so one edit can move both sides. Four pages expect a started
 * flow. The other three go through `legacySaves`, where the first save carries `noKey` and the
 * second the newest row's key with `isNew: false`. Row steps refer to the header through `newest`,
 * so they depend on the header having been saved first.
 */
import {
  added,
  called,
  legacyModel,
  member,
  mine,
  newest,
  noKey,
  photo,
  picked,
  started,
  startedWith,
  stored,
  testSaves,
  updated,
  type Entry,
  type Parameters,
} from '../../../tests/forms'

/**
 * Spread into the input of three entries only. Their expected values don't repeat these two
 * fields.
 */
const filing = { flow_archname: '人事档案室', flow_title: '人事申请' }
/**
 * The counts agree with each other (12 - 9 = 3), but all three are entered as input. They are
 * strings on both sides of the comparison.
 */
const headcount = { sum_man_num: '12', on_guard_num: '9', lack_num: '3' }
/**
 * The edit steps find their row by this `station_name`, so the two texts must stay equal. The
 * far-off `dg_date` matters on the legacy page, where `renderArrival` refuses a date that is not
 * after the request's own date.
 */
const vacancy = {
  station_name: '湖州销售代表',
  statioin_zd: 'P4',
  need_num: '3',
  yg_reason: '扩编',
  dg_date: '2099-03-01',
  recruit_num: '2',
}
/**
 * Adds six fields to the legacy row's set. The edit step spreads this object first and then sets
 * `memo`, so the update expects the new memo together with all the untouched values.
 */
const requiredChecks = {
  ...vacancy,
  power: '熟手',
  memo: '春节后到岗',
  work_place: '湖州',
  need_level: '大专以上',
  power_chrome: '熟悉连锁',
  job_rsp: '维护终端',
}

/**
 * The id and the name are read with the same filter, so both describe the period that the input
 * selects as 季度, and no id is written into the test.
 */
const quarter = (column: string) => stored('pub_period', column, { period_class: '季度' })
/**
 * X, Y and Z differ on purpose of comparison: if two of the `kh`, `fd` and `cx` columns were
 * swapped on the way to the server, `assessment` would no longer match.
 */
const selfAssessment = {
  kh_man: '王建国',
  kh_jzg: 'X',
  kh_jzg_memo: '连夜送药',
  fd_jzg: 'Y',
  fd_memo: '完成指标',
  cx_jzg: 'Z',
  cx_jzg_memo: '漏报一次',
}
/**
 * Each parameter is a pair of type and value. Only the key differs between the two saves: 0 when
 * the flow starts, then the newest `oa_hr_jzg` key for the edit. The `_sp` parameters are expected
 * as empty strings, not left out, since the input fills none of them.
 */
const assessment = (key: unknown): Parameters => ({
  in_oa_hr_jzg_id: ['integer', key],
  in_plan_period_id: ['integer', quarter('period_id')],
  in_period_name: ['varchar', quarter('period_name')],
  in_plan_lx: ['varchar', '季度'],
  in_dep_id: ['integer', mine('dep_id')],
  in_dep_name: ['varchar', '浙江省区'],
  in_dep_code: ['varchar', ''],
  in_kh_man: ['varchar', '王建国'],
  in_employee_id: ['integer', mine('employee_id')],
  in_employee_no: ['varchar', 'A001'],
  in_employee_name: ['varchar', '陈晓雯'],
  in_dep_station_id: ['integer', mine('station_id')],
  in_dep_station_name: ['varchar', '杭州销售代表'],
  in_kh_jzg: ['varchar', 'X'],
  in_kh_jzg_sp: ['varchar', ''],
  in_kh_jzg_memo: ['varchar', '连夜送药'],
  in_kh_jzg_sp_memo: ['varchar', ''],
  in_cx_jzg: ['varchar', 'Z'],
  in_cx_jzg_sp: ['varchar', ''],
  in_cx_jzg_memo: ['varchar', '漏报一次'],
  in_cx_jzg_sp_memo: ['varchar', ''],
  in_fd_jzg: ['varchar', 'Y'],
  in_fd_jzg_sp: ['varchar', ''],
  in_fd_memo: ['varchar', '完成指标'],
  in_fd_sp_memo: ['varchar', ''],
})
/**
 * Expected ahead of the save itself, both times, and with the same key as that save. The period id
 * is called `in_period_id` here but `in_plan_period_id` in `assessment`.
 */
const duplicateCheck = (key: unknown) =>
  called('getishavehrjzg', {
    in_oa_hr_jzg_id: ['integer', key],
    in_dep_station_id: ['integer', mine('station_id')],
    in_period_id: ['integer', quarter('period_id')],
  })

/**
 * The input gives only the name, while the save must also carry the id, which is looked up by that
 * name.
 */
const candidate = (employee_name: string) => ({
  employee_name,
  pub_employee_recuit_id: stored('pub_employee_recuit', 'pub_employee_recuit_id', { employee_name }),
})
/**
 * These five values are sent just as typed, even the score in words. `Interview_jg` is kept apart
 * because it is converted: 不通过 is entered and '0' is expected.
 */
const interview = {
  Interview_date: '2026-12-21',
  Interview_memo: '销售经历',
  employee_idea: '希望留在杭州',
  Interview_score: '五十八分',
  work_exper: '两年药店',
}
/**
 * Entered and sent unchanged. The save also expects `in_arch_code`, which the input never
 * mentions, beside the archive name.
 */
const hiring = {
  qz_jg: '情况属实',
  health_status: '良好',
  in_sp_caption: '录用林晓彤',
  in_arch_name: '人事档案室',
}

/** The first and the second save through a legacy controller. */
const legacySaves = (
  [add, update]: [string, string],
  [table, key]: [string, string],
  fields: Record<string, unknown>,
): Pick<Entry, 'expected' | 'secondSave'> => ({
  expected: member(add, legacyModel({ ...fields, [key]: noKey })),
  secondSave: member(
    update,
    legacyModel({ ...fields, [key]: newest(table, key), in_sp_id: newest(table, 'in_sp_id'), isNew: false }),
  ),
})

// Several entries check values that the user did not type. In 'qelygwj/Apply', picking 吴俊杰 must
// also fill the department, post and number of A004, the ticked '1' must arrive as the number 1,
// and the untouched boxes as 0. In 'qelbztzsq/Apply', the same pick must become the full text 浙江省区
// 宁波销售代表(吴俊杰). An added row is expected with key 0, and an edited one with its newest key.
testSaves({
  'qelygsq/Apply': {
    input: { ...headcount, flow_title: '湖州用工' },
    expected: started({ ...headcount, in_office_name: '浙江省区' }),
    expectedText: { in_office_name: '浙江省区' },
    steps: [
      {
        addRow: '用工明细',
        input: requiredChecks,
        expected: added('oa_hr_ygsq_dtl', {
          oa_hr_ygsq_dtl_id: 0,
          oa_hr_ygsq_id: newest('oa_hr_ygsq'),
          ...requiredChecks,
        }),
      },
      {
        editRow: ['用工明细', '湖州销售代表'],
        input: { memo: '春节后到岗为宜' },
        expected: updated('oa_hr_ygsq_dtl', {
          oa_hr_ygsq_dtl_id: newest('oa_hr_ygsq_dtl'),
          oa_hr_ygsq_id: newest('oa_hr_ygsq'),
          ...requiredChecks,
          memo: '春节后到岗为宜',
        }),
      },
      () => photo(),
    ],
  },
  'qeljzg/Apply': {
    input: { period_name: '季度', ...selfAssessment, ...filing },
    expected: [duplicateCheck(0), startedWith(assessment(0))],
    secondSave: [
      duplicateCheck(newest('oa_hr_jzg')),
      called('pro_oa_hr_jzg_edit', assessment(newest('oa_hr_jzg'))),
    ],
  },
  'qelbztzsq/Apply': {
    input: { add_stationname: '吴俊杰', add_active_time: '2027-01-01', add_reason: '门店增多', ...filing },
    expected: started({
      lx: '增加编制',
      lx_id: '1',
      change_depname: '',
      change_depid: '',
      change_stationname: '',
      change_stationid: '',
      changed_stationname: '',
      changed_stationid: '',
      changed_depname: '',
      changed_depid: '',
      changed_stationname_next: '',
      changed_stationid_next: '',
      changed_depname_next: '',
      changed_depid_next: '',
      add_depname: '浙江省区',
      add_depid: mine('dep_id', 'A004'),
      add_stationname: '浙江省区 宁波销售代表(吴俊杰)',
      add_stationid: mine('station_id', 'A004'),
      add_active_time: '2027-01-01',
      add_reason: '门店增多',
    }),
    expectedText: { lx: '增加编制', add_depname: '浙江省区' },
  },
  'qelygwj/Apply': {
    input: {
      wjrxm: picked('吴俊杰', { in_employee_name: '吴' }),
      wjmemo: '虚报拜访',
      smjg: '1',
      jjkc: '1',
      ...filing,
    },
    expected: started({
      wjrxm: '吴俊杰',
      wjrbm: '浙江省区',
      wjrbmid: mine('dep_id', 'A004'),
      wjrgw: '宁波销售代表',
      wjrgwid: mine('station_id', 'A004'),
      ktjg: 0,
      smjg: 1,
      jcht: 0,
      pcj: 0,
      jjkc: 1,
      wjrempno: 'A004',
      wjrempid: mine('employee_id', 'A004'),
      wjmemo: '虚报拜访',
    }),
    expectedText: { wjrgw: '宁波销售代表', ktjg: '0' },
  },
  'ygsq/Apply': {
    input: headcount,
    ...legacySaves(['ygsq/SaveMainInfo', 'ygsq/UpdateMainInfo'], ['oa_hr_yg', 'oa_hr_yg_id'], headcount),
    steps: [
      {
        addRow: '用工明细',
        input: vacancy,
        expected: member('ygsq/SaveDetail', {
          oa_hr_yg_dtl_id: 0,
          oa_hr_yg_id: newest('oa_hr_yg'),
          ...vacancy,
        }),
      },
      {
        editRow: ['用工明细', '湖州销售代表'],
        input: { yg_reason: '扩编一人' },
        expected: member('ygsq/UpdateDetail', {
          oa_hr_yg_dtl_id: newest('oa_hr_yg_dtl'),
          oa_hr_yg_id: newest('oa_hr_yg'),
          ...vacancy,
          yg_reason: '扩编一人',
        }),
      },
    ],
  },
  'mspg/Apply': {
    input: { employee_name: '徐志远', ...interview, Interview_jg: '不通过' },
    ...legacySaves(['mspg/SaveMainInfo', 'mspg/UpdateMainInfo'], ['oa_hr_mspg', 'buzPKID'], {
      ...candidate('徐志远'),
      ...interview,
      Interview_jg: '0',
      employee_no: '',
      Interview_status: '',
    }),
  },
  'hr/lysqApply': {
    input: { employee_name: '林晓彤', to_dep_station_name: '吴俊杰', ...hiring },
    button: 'savebaseinfobtn',
    ...legacySaves(['hr/AddLYSQ', 'hr/UpdateLYSQ'], ['first_lysq', 'buzPKID'], {
      ...candidate('林晓彤'),
      to_dep_station_id: mine('station_id', 'A004'),
      to_dep_station_name: '浙江省区 宁波销售代表(吴俊杰)',
      ...hiring,
      in_arch_code: 'DA04',
    }),
  },
})
