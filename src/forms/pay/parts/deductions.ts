/*
 * Defines the lists of tax deductions under an employee's tax record, one table per kind.
 * `deduction` gives each list the same store and hidden keys, and `takeEmployee` copies the
 * employee into new rows. The relative pickers depend on that id, and `isStored` locks them and
 * the rental areas once the server has set a row's second id.
 */
import type { Row } from '../../../core/api/answers'
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import {
  choice,
  date,
  hiddenKey,
  number,
  picker,
  recordRows,
  rowList,
  text,
  checkbox,
  type Fields,
} from '../../engine'
import { areaCascade } from '../../parts/areas'
import { takeEmployee } from '../../parts/employeeRows'

/** Each kind of deduction has a table `oa_employee_<kind>`, with a second id that only the server sets. */
const deduction = (title: string, kind: string, fields: Fields) =>
  rowList({
    title,
    table: `oa_employee_${kind}`,
    fields: { ...fields, employee_id: hiddenKey(0), [`employee_${kind}_id`]: hiddenKey(0) } as Fields,
    onOpen: takeEmployee,
    store: recordRows({ parent: 'oa_employee_tax_info_id', ordered: true }),
  })

/** A row's person and city can only be chosen while the row is new. */
const isStored = (kind: string) => (row: Row) => !!row[`oa_employee_${kind}_id`]

/** Picks a family member from the personal file; `extraValues` copies further columns of that member. */
const relative = (
  kind: string,
  opener: 'openmfamilysel' | 'openmfamilysel2',
  control: string,
  extraValues: (member: Row) => Row,
) =>
  picker(
    '姓名',
    {
      opener: newcommonOpeners[opener],
      // The employee is already in the row here: `takeEmployee` fills it when a new row opens, and
      // a stored row's picker is readonly.
      args: (row) => [control, 0, row.employee_id],
      // Only the first member returned is used. Nationality and document number are overwritten
      // with the member's, including the initial 中国, but the document type is left as it was.
      // `extraValues` comes last, so its columns win over the common ones.
      toValues: ([member]): Row => ({
        man_name: member.name,
        man_gj: member.man_gj,
        man_id_card: member.jl_id_card,
        ...extraValues(member),
      }),
    },
    { control, readonly: isStored(kind) },
  )

const documentKind = (initial = '') =>
  choice('证件类型', {
    initial,
    items: [
      '居民身份证',
      '中国护照',
      '港澳居民来往内地通行证',
      '港澳居民居住证',
      '台湾居民居住证',
      '外国护照',
      '外国人永久居留身份证',
      '外国人工作许可证(A类)',
      '外国人工作许可证(B类)',
      '外国人工作许可证(C类)',
      '其他个人证件',
    ],
  })

/**
 * Without an argument, `documentKind` falls back to its own default and no document type is
 * preselected.
 */
const identity = (defaultDocument?: string) => ({
  man_cert_lx: documentKind(defaultDocument),
  man_id_card: text('证件号码'),
  man_gj: text('国籍', { initial: '中国' }),
})

/**
 * The number becomes the column suffix and the name the label prefix: `loan(1, '贷款一')` gives
 * `loan_lx1`, labelled 贷款一类型, up to `loan_end1`. Both loans are therefore columns of one mortgage
 * row, not rows of their own.
 */
const loan = (n: 1 | 2, name: string) => ({
  [`loan_lx${n}`]: choice(`${name}类型`, { items: ['商业贷款', '公积金贷款'] }),
  [`loan_bank${n}`]: text(`${name}银行`),
  [`loan_ht${n}`]: text(`${name}合同号`),
  [`loan_start${n}`]: date(`${name}开始`),
  [`loan_end${n}`]: date(`${name}结束`),
})

/**
 * The column names follow the tables, including their uneven spelling: a child's
 * `employee_family_id` is copied to `employee_familiy_id`, and `borth_date` becomes
 * `man_borth_date` for a child but `bort_date` for a supported parent. In the rental list only the
 * city has a saved id, `rent_area_id`; the province's id lives in the unsaved `s_area_id`, so a
 * new row has to be filled from the province down.
 */
export const deductions = {
  jhlist: deduction('子女教育', 'child_edu', {
    man_name: relative('child_edu', 'openmfamilysel', 'znmc', (child) => ({
      employee_familiy_id: child.employee_family_id,
      man_borth_date: child.borth_date,
    })),
    employee_familiy_id: hiddenKey(0),
    family_relation: text('与本人关系'),
    man_borth_date: date('出生日期'),
    ...identity(),
    edu_level: choice('教育阶段', { items: ['学前教育阶段', '义务教育', '高中阶段教育', '高等教育'] }),
    edu_start: date('阶段开始'),
    edu_end: date('阶段结束'),
    edu_finish: date('教育终止'),
    edu_area: text('就读国家或地区'),
    edu_school: text('就读学校'),
    fp_pl: text('本人扣除比例'),
  }),
  zjlist: deduction('住房租金', 'rent', {
    zf_address: text('住房地址'),
    ...areaCascade(
      [
        ['工作省份', 's_area'],
        ['工作城市', 'city_area', 'rent_area_id'],
      ],
      { noKey: 0, readonly: isStored('rent') },
    ),
    czf_lx: choice('出租方类型', { items: ['个人', '组织'] }),
    czf_name: text('出租方名称'),
    czf_cert_lx: documentKind(),
    czf_id_card: text('证件号码'),
    ht_no: text('合同编号'),
    rent_start: date('租赁开始'),
    rent_end: date('租赁结束'),
  }),
  dklist: deduction('住房贷款', 'mortgage', {
    rent_area_id: hiddenKey(0),
    house_address: text('房屋地址'),
    cert_lx: choice('证书类型', { items: ['房屋所有权证', '不动产权证', '房屋买卖合同', '房屋预售合同'] }),
    house_certno: text('证书号码'),
    is_owner: checkbox('本人所有'),
    is_first: checkbox('首套住房'),
    ...loan(1, '贷款一'),
    ...loan(2, '贷款二'),
  }),
  bsylist: deduction('被赡养人', 'support', {
    man_name: relative('support', 'openmfamilysel2', 'syxm', (parent) => ({
      bort_date: parent.borth_date,
      family_relation: parent.family_relation,
    })),
    family_relation: text('与本人关系'),
    bort_date: date('出生日期'),
    ...identity('居民身份证'),
  }),
  gtsylist: deduction('共同赡养人', 'support_shared', {
    man_name: text('姓名'),
    ...identity('居民身份证'),
    family_relation: hiddenKey(),
  }),
  jxjylist: deduction('学历继续教育', 'cont_edu', {
    edu_level: choice('教育阶段', { items: ['大学专科', '大学本科', '硕士研究生', '博士研究生', '其他'] }),
    edu_start: date('开始日期'),
    edu_end: date('结束日期'),
  }),
  zzjylist: deduction('职业资格继续教育', 'job_edu', {
    cert_name: text('证书名称'),
    job_edu_lx: choice('资格类型', { items: ['技能人员职业资格', '专业技术人员职业资格'] }),
    job_edu_year: number('年度', { integer: true, initial: 0 }),
    cert_no: text('证书编号'),
    fz_rq: date('发证日期'),
    fz_unit: text('发证机关'),
  }),
}
