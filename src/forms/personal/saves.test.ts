/*
 * Describes, page by page, what is entered and which server write must follow, and hands the whole
 * table to testSaves. The two personal file pages share the same sample data but expect different
 * writes: qelmyarch updates tables directly, while myarch calls controller members. The same holds
 * for the two exam pages. Because the samples serve both as input and as expectation, a changed
 * value stays consistent on both sides.
 */
import { expect } from 'vitest'
import {
  added,
  called,
  expectWrites,
  fill,
  member,
  mine,
  newest,
  photo,
  press,
  stored,
  testSaves,
  updated,
} from '../../../tests/forms'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const employee_id = mine('employee_id')
const employee_arch_id = stored('oa_employee_arch', 'employee_arch_id', { employee_no: 'A001' })
/**
 * Areas are found by their full name, the four levels joined without separators: 江苏省, 苏州市, 姑苏区 and
 * 城西街道 become 江苏省苏州市姑苏区城西街道.
 */
const areaId = (area_all_name: string) => stored('pub_area_admin', 'area_admin_id', { area_all_name })

/**
 * These values must get past the page's checks, so mobile_phone has to be a valid mobile number,
 * and email and sb_pay can't be empty.
 */
const typed = {
  sex: '不详',
  embrace: '九三学社',
  nation: '畲族',
  borth_date: '1990-02-03',
  borth_area: '浙江丽水',
  marriage_status: '已婚',
  id_card: '33110219900203002X',
  id_card_xq: '2040-04-05',
  hj_xz: '农村',
  hj_area: '姑苏区平江路',
  home_address: '永丰路 12 号',
  postcode: '015000',
  mobile_phone: '13912345678',
  email: 'chen',
  home_phone: '0571-1',
  work_phone: '0571-2',
  weixin: 'wx1',
  qq: '10001',
  msn: 'msn1',
  edu_level: '硕士',
  school: '浙江大学',
  specialty: '药剂学',
  grad_date: '2015-06-07',
  tech_kind: '药师',
  zw_class: '销售',
  bank_name: '建行宁波分行',
  sb_pay: '6217001540012345678',
  bank_code: '0105',
  memo: '无',
}
/**
 * Kept apart from typed because only the qelmyarch entry enters and expects these columns.
 */
const areas = {
  hj_province: '江苏省',
  hj_city: '苏州市',
  hj_q: '姑苏区',
  hj_jd: '城西街道',
  home_province: '浙江省',
  home_city: '宁波市',
  home_q: '海曙区',
  home_jd: '城东街道',
}
/**
 * The header as it should be written, including columns that aren't typed in. The flag is entered
 * as the text '1' but expected as the number 1.
 */
const file = {
  ...typed,
  mobile_gk_flag: 1,
  sb_area: '宁波市',
  id: 0,
  arch_status: 0,
  employee_arch_id,
  subit_rq: null,
  sp_rq: null,
}

const relative = {
  name: '陈小宝',
  family_relation: '其他',
  borth_date: '2020-01-02',
  work_unit: '幼儿园',
  home_address: '同住',
  memo: '侄子',
}
const work = {
  work_unit: '华东医药',
  work_date: '2015-2018',
  work_dep_station: '销售部代表',
  witness: '刘经理',
  witness_phone: '13700000000',
  leave_reason: '搬家',
  work_memo: '三年',
}
const study = { school: '丽水中学', study_date: '2005-2008', witness: '吴老师', study_memo: '理科' }
/**
 * Both ids are expected on each family, work and study row, whichever page writes it.
 */
const ofFile = { employee_id, employee_arch_id }

/**
 * Gives the table and its key: row('employee_study') is oa_employee_study with employee_study_id.
 * The const assertion keeps it a pair, so it can be spread into newest as two arguments.
 */
const row = (name: string) => [`oa_${name}`, `${name}_id`] as const
/**
 * A row that isn't stored yet is expected with key 0.
 */
const newRow = (name: string, values: object) =>
  added(row(name), { [`${name}_id`]: 0, ...ofFile, ...values }, { NotSaveUserInfo: true })
/**
 * The new witness comes after the spread study, so it replaces 吴老师. The other values stay in,
 * because an edit is expected to send the whole row and not just the changed field.
 */
const changedStudy = {
  ...study,
  ...ofFile,
  employee_study_id: newest(...row('employee_study')),
  witness: '郑老师',
}
/**
 * The row is found by its school, so this step has to follow the one that adds 丽水中学.
 */
const editsStudy = { editRow: ['学习经历', '丽水中学'], input: { witness: '郑老师' } } as const

/**
 * The myarch page sends this same record twice, first to save it and later to submit it.
 */
const legacyFile = { ...file, employee_id, employee_no: 'A001', employee_name: '陈小雯', isNew: false }

const exam = stored('train_course_ks', 'train_course_ks_id', { employee_name: '陈晓雯' })

// Order matters within the steps: the study row is added before it is edited, and newest then
// refers to that row. The seldep entry is a function because it fills whichever field name it is
// given, here with 宁波市.
testSaves({
  'qelmyarch/Apply': {
    input: { ...typed, ...areas, mobile_gk_flag: '1', seldep: (name) => fill({ [name]: '宁波市' }) },
    expected: updated(
      ['oa_employee_arch', 'employee_arch_id'],
      {
        ...file,
        ...areas,
        hj_area_id: areaId('江苏省苏州市姑苏区城西街道'),
        home_area_id: areaId('浙江省宁波市海曙区城东街道'),
      },
      employee_arch_id,
    ),
    steps: [
      {
        addRow: '家庭成员',
        input: { ...relative, jl_id_card: '33010620200102001X' },
        expected: newRow('employee_family', {
          ...relative,
          jl_id_card: '33010620200102001X',
          man_gj: '中国',
        }),
      },
      { addRow: '工作经历', input: work, expected: newRow('employee_work', work) },
      {
        addRow: '学习经历',
        input: study,
        expected: newRow('employee_study', study),
        expectedText: { witness: false },
      },
      { ...editsStudy, expected: updated(row('employee_study'), changedStudy) },
      (it) =>
        expectWrites(
          it,
          called('pro_oa_employee_arch_yes', {
            in_employee_arch_id: ['integer', employee_arch_id],
            in_status: ['integer', 1],
          }),
          () => press('subbtn'),
        ),
    ],
    reopen: ['qelmyarch/Apply', {}],
  },
  'myarch/Apply': {
    // This page has no street fields and leaves them unchanged.
    input: { employee_name: '陈小雯', ...typed, mobile_gk_flag: '1', sb_area: '宁波市' },
    expected: member('myarch/updateMainInfo', legacyFile),
    steps: [
      {
        addRow: '家庭成员',
        input: relative,
        expected: member('myarch/addSubInfo', { employee_family_id: 0, ...ofFile, ...relative }),
      },
      {
        addRow: '工作经历',
        input: work,
        expected: member('myarch/addWorkInfo', { employee_work_id: 0, ...ofFile, ...work }),
      },
      {
        addRow: '学习经历',
        input: study,
        expectedText: { witness: false },
        expected: member('myarch/addStudyInfo', { employee_study_id: 0, ...ofFile, ...study }),
      },
      { ...editsStudy, expected: member('myarch/updateStudyInfo', changedStudy) },
      (it) => expectWrites(it, member('myarch/main_submit', legacyFile), () => press('subbtn')),
    ],
    reopen: ['myarch/Apply', {}],
  },
  'qelmycourseks/Apply': {
    input: { course_df: '92.5', imageuploader: photo },
    expected: called('pro_my_course_ks_edit', {
      in_course_ks_id: ['integer', exam],
      in_course_df: ['varchar', '92.5'],
    }),
    expectedText: { course_name: '心血管用药基础' },
    reopen: ['qelmycourseks/Apply', {}],
  },
  'mycourseks/Apply': {
    input: { course_df: '优', imageuploader: photo },
    expected: member('myarch/updateKSInfo', { in_course_ks_id: exam, in_course_df: '优' }),
    steps: [() => expect([stack.length, shown.toast]).toEqual([0, '提交成功'])],
    reopen: ['mycourseks/Apply', {}],
  },
})
