/*
 * Builds the family, work and study lists of a personal file. All three go through fileRows, which
 * adds what they have in common, while the caller passes the store and so decides where rows are
 * read and written.
 */
import type { RowList } from '../../../rows/rowList'
import { textarea, choice, date, hiddenKey, rowList, text, type Fields } from '../../engine'
import { takeEmployee } from '../../parts/employeeRows'

/**
 * One name gives both table and key: employee_family becomes oa_employee_family and
 * employee_family_id. The hidden employee_id is spread last, so it wins over a field of the same
 * name.
 */
const fileRows = (title: string, name: string, fields: Fields, store: RowList['store']) =>
  rowList({
    title,
    table: `oa_${name}`,
    key: `${name}_id`,
    fields: { ...fields, employee_id: hiddenKey(0) } as Fields,
    onOpen: takeEmployee,
    store,
  })

/**
 * Extra fields are placed between the birth date and the work unit.
 */
export const familyRows = (store: RowList['store'], relations: readonly string[], extraFields: Fields = {}) =>
  fileRows(
    '家庭成员',
    'employee_family',
    {
      name: text('姓名'),
      family_relation: choice('关系', { items: relations }),
      borth_date: date('出生日期'),
      ...extraFields,
      work_unit: text('工作单位'),
      home_address: text('家庭地址'),
      memo: textarea('备注'),
    },
    store,
  )

export const workRows = (store: RowList['store']) =>
  fileRows(
    '工作经历',
    'employee_work',
    {
      work_unit: text('工作单位'),
      work_date: text('起止时间'),
      work_dep_station: text('部门及岗位'),
      witness: text('证明人'),
      witness_phone: text('证明人电话', { keyboard: 'tel' }),
      leave_reason: text('离职原因'),
      work_memo: textarea('备注'),
    },
    store,
  )

export const studyRows = (store: RowList['store']) =>
  fileRows(
    '学习经历',
    'employee_study',
    {
      school: text('学校'),
      study_date: text('起止时间'),
      witness: text('证明人'),
      study_memo: textarea('备注'),
    },
    store,
  )
