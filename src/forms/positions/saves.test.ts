/*
 * Lists, for eight personnel forms, what is typed into the form and what record a save must
 * produce, and hands that map to `testSaves`. Values entered by hand are spread into both `input`
 * and `expected`, so they must be stored exactly as typed. Columns found only in `expected` are
 * the ones the form has to fill in itself. Builders cover the pairs of forms that differ in a
 * single column.
 */
import { expect } from 'vitest'
import { asText, mine, picked, started, testSaves } from '../../../tests/forms'
import { today } from '../../core/utils/dates'

/**
 * Goes together with `expectedText`: a case that spreads one passes the other. Only `qelgbxb` has
 * neither.
 */
const filing = { dnpicker: '人事档案室' }
const expectedText = { dnpicker: false } as const
const named = (name: string) => picked(name, { in_employee_name: name })

/** 吴俊杰, under the prefix of a table. */
const employee = (prefix: string) => ({
  [`${prefix}_dep_id`]: mine('dep_id', 'A004'),
  [`${prefix}_dep_code`]: '',
  [`${prefix}_dep_name`]: '浙江省区',
  [`${prefix}_employee_id`]: mine('employee_id', 'A004'),
  [`${prefix}_employee_no`]: 'A004',
  [`${prefix}_employee_name`]: '吴俊杰',
  [`${prefix}_dep_station_id`]: mine('station_id', 'A004'),
  [`${prefix}_dep_station_name`]: '宁波销售代表',
})

const leave = { join_date: '2020-03-02', leave_reason: '回家乡发展', apply_date: '2027-01-31' }
/**
 * `leave_class` alone tells the two forms apart. The '' and 0 columns are never entered, so they
 * pin down the defaults.
 */
const leaving = (leave_class: string) => ({
  input: { ...filing, lz_employee_name: named('吴俊杰'), ...leave },
  expectedText,
  expected: started({
    ...employee('lz'),
    ...leave,
    talk_man: '',
    talk_xs: '',
    leave_status: '',
    oa_flag: 0,
    leave_gone: '',
    suggest_memo: '',
    talk_memo: '',
    place_man: '',
    place_status: 0,
    sp_date: '',
    talk_date: '',
    superior_manage: '',
    leave_class,
  }),
})

const terms = { tg_date: '三个月', tg_area: '宁波', tg_memo: '长期病假' }
/**
 * `tgbz` is 1 for `qelhrhost` and -1 for `qelhrqxhost`. Without `dates`, neither side mentions a
 * start or end date.
 */
const hosting = (tgbz: number, dates = {}) => ({
  input: {
    ...filing,
    tgy_employee_name: named('吴俊杰'),
    tg_employee_name: named('郑雅琴'),
    ...dates,
    ...terms,
  },
  expectedText,
  expected: started({
    ...employee('tgy'),
    tg_employee_id: mine('employee_id', 'A005'),
    tg_employee_no: 'A005',
    tg_employee_name: '郑雅琴',
    tg_dep_station_id: mine('station_id', 'A005'),
    tg_dep_station_name: '温州销售代表',
    ...dates,
    ...terms,
    tgbz,
  }),
})

/**
 * Belongs in `expected` only: the input gives the short station name '南京销售代表', while the record
 * holds it with department and person.
 */
const post = {
  station_id: mine('station_id', 'A013'),
  station_name: '江苏省区 南京销售代表(冯雪梅)',
  trans_dep_id: mine('dep_id', 'A013'),
  trans_dep_name: '江苏省区',
}
const appointment = {
  assign_time: '明年一月',
  assign_reason: '业绩突出',
  origin_employee_name: '钱伟',
  dep_name: '浙江省区',
  dep_id: '7',
  trans_station_name: '宁波大区经理',
  trans_station_id: '12',
}
const transfer = { trans_date: '2027-02-01', memo: '家迁南京' }
const nomination = {
  join_date: '2020-03-02',
  borth_date: '1990-05-06',
  tmgw: '宁波大区经理',
  previousonem: 'A、A、B',
  sanction: '年度销售冠军',
  introduce: '善于带教',
}
/**
 * `join_date` returns inside the expected `test_date`, where it is written out again, so change
 * both together.
 */
const probation = {
  join_date: '2026-07-01',
  fact_jg: '新开终端十家',
  apply_zz_date: '2027-01-01',
  sx_gc: '随访三个月',
  xd_memo: '贵在坚持',
  superior_manage: '踏实肯干',
  sp_date: '元旦',
}

// `qelhrhost` is a function because its dates depend on the form set.
testSaves({
  'qelhrleave/Apply': leaving('离职申请'),
  'qelhrctsq/Apply': leaving('辞退申请'),
  'qelhrhost/Apply': (set) =>
    hosting(1, set === 'views' ? {} : { start_date: '2027-04-01', end_date: '2027-01-01' }),
  'qelhrqxhost/Apply': hosting(-1),
  'qelzgrm/Apply': {
    input: { ...filing, station_name: '南京销售代表', ...appointment },
    expectedText,
    expected: started({ ...post, ...appointment }),
  },
  'qeltransstation/Apply': {
    input: { ...filing, station_name: '南京销售代表', ...transfer },
    expectedText,
    expected: started({ ...post, ...transfer }),
  },
  'qelgbxb/Apply': {
    input: { tb_employee_name: named('吴俊杰'), ...nomination },
    expected: started({
      ...employee('tb'),
      tb_dep_code: asText(mine('dep_id', 'A004')),
      ...nomination,
      edu_level: '本科',
      specialty: expect.stringMatching(/学|营销/),
      school: expect.stringMatching(/大学$/),
    }),
  },
  'qelhrzz/Apply': {
    input: { ...filing, zz_employee_name: named('吴俊杰'), ...probation },
    expectedText,
    expected: started({ ...employee('zz'), ...probation, test_date: `由2026-07-01至${today()}` }),
  },
})
