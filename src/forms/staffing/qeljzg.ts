/*
 * Defines a request in which an employee grades three company values and a superior grades them
 * again. Both pages draw on one set of fields: Apply replaces the superior's fields with display
 * copies, while Examine makes the employee's fields read-only. A check built by lacksExampleFor
 * demands an example for X or Z in either case, so Y passes without one. Before Apply saves,
 * noDuplicate asks the server about the record's own key, post and period. Examine has no such
 * step, and on loading it sends a returned request back to Apply.
 */
import type { Row } from '../../core/api/answers'
import { textOf } from '../../core/utils/values'
import { workPeriod } from '../../fields/shared'
import {
  textarea,
  choice,
  headerChecks,
  group,
  isEmpty,
  requestForm,
  display,
  text,
  type Field,
} from '../engine'
import { noDuplicate } from '../parts/duplicates'
import { correctOnStartPage } from '../parts/returned'

/**
 * Maps the picked period's name, id and type to period_name, plan_period_id and plan_lx. The pages
 * differ in the picker they open, so Examine takes just period_name from a second call and keeps
 * the other fields of the first. In the form, plan_lx is declared again after this spread, and
 * that later display field is the one that counts.
 */
const periodFrom = (opener: 'openkhPeriodInfo' | 'openmbzdPeriodInfo') =>
  workPeriod(
    '考核周期',
    { period_name: 'period_name', plan_period_id: 'period_id', plan_lx: 'period_lx' },
    { opener, noKey: 0 },
  )

/**
 * The labels repeat from value to value, so the control name is what tells the pickers apart and
 * has to differ for each grade. The letters are tied to the pattern in lacksExampleFor: a further
 * grade would need no example until it is added there.
 */
const grade = (label: string, control: string) => choice(label, { control, items: ['X', 'Y', 'Z'] })

/** Any grade but the middle one needs an example. */
const lacksExampleFor = (gradeField: string) => (example: unknown, record: Row) =>
  /^[xz]$/i.test(textOf(record[gradeField])) && isEmpty(example)

/** Each company value (价值观, jzg) is graded by the employee and by their superior (sp). */
const values = {
  ...group('客户第一', {
    kh_jzg: grade('自评', 'khlxpicker'),
    kh_jzg_memo: textarea('自评事例'),
    kh_jzg_sp: grade('上级评定', 'khsplxpicker'),
    kh_jzg_sp_memo: textarea('评定事例'),
  }),
  ...group('奋斗', {
    fd_jzg: grade('自评', 'fdlxpicker'),
    fd_memo: textarea('自评事例'),
    fd_jzg_sp: grade('上级评定', 'fdsplxpicker'),
    fd_sp_memo: textarea('评定事例'),
  }),
  ...group('诚信', {
    cx_jzg: grade('自评', 'cxlxpicker'),
    cx_jzg_memo: textarea('自评事例'),
    cx_jzg_sp: grade('上级评定', 'cxsplxpicker'),
    cx_jzg_sp_memo: textarea('评定事例'),
  }),
}

/** The employee sees the superior's ratings read-only, once they are filled in. */
const readonlyRatings = Object.fromEntries(
  Object.entries(values)
    .filter(([name]) => /_sp(_memo)?$/.test(name))
    .map(([name, field]): [string, Field] => [name, { ...field, is: 'display' }]),
)

/**
 * Comes first in the checks of both pages, so errors in the header are reported before those in
 * the grades. Without `as const` the added pair would widen to an array of strings and no longer
 * be a tuple of column and message.
 */
const header = [...headerChecks, ['kh_man', '考核人不能为空，请填写!']] as const

/** 价值观评估: how well an employee lived the company values. One per post and period. */
export default requestForm({
  title: '价值观评估',
  table: 'oa_hr_jzg',
  fields: {
    ...periodFrom('openkhPeriodInfo'),
    plan_lx: display('周期类型'),
    kh_man: text('考核人'),
    kh_jg: display('考核结果', { saved: false, loaded: true }),
    ...values,
  },
  procedure: {
    name: 'pro_oa_hr_jzg_edit',
    columns: {
      oa_hr_jzg_id: 'integer',
      plan_period_id: 'integer',
      period_name: 'varchar',
      plan_lx: 'varchar',
      dep_id: 'integer',
      dep_name: 'varchar',
      dep_code: 'varchar',
      kh_man: 'varchar',
      employee_id: 'integer',
      employee_no: 'varchar',
      employee_name: 'varchar',
      dep_station_id: 'integer',
      dep_station_name: 'varchar',
      kh_jzg: 'varchar',
      kh_jzg_sp: 'varchar',
      kh_jzg_memo: 'varchar',
      kh_jzg_sp_memo: 'varchar',
      cx_jzg: 'varchar',
      cx_jzg_sp: 'varchar',
      cx_jzg_memo: 'varchar',
      cx_jzg_sp_memo: 'varchar',
      fd_jzg: 'varchar',
      fd_jzg_sp: 'varchar',
      fd_memo: 'varchar',
      fd_sp_memo: 'varchar',
    },
  },
  pages: {
    Apply: {
      fields: readonlyRatings,
      checks: [
        ...header,
        ['kh_jzg', '客户第一价值观自评不能为空，请填写!'],
        ['kh_jzg_memo', '客户第一价值观自评事例不能为空，请填写!', lacksExampleFor('kh_jzg')],
        ['fd_jzg', '奋斗价值观自评不能为空，请填写!'],
        ['fd_memo', '奋斗价值观自评事例不能为空，请填写!', lacksExampleFor('fd_jzg')],
        ['cx_jzg', '诚信价值观自评不能为空，请填写!'],
        ['cx_jzg_memo', '诚信价值观自评事例不能为空，请填写!', lacksExampleFor('cx_jzg')],
      ],
      before: {
        save: noDuplicate('funcnonequery_url', 'getishavehrjzg', (record) => [
          ['in_oa_hr_jzg_id', 'integer', record.buzPKID],
          ['in_dep_station_id', 'integer', record.employeeStationID],
          ['in_period_id', 'integer', record.plan_period_id],
        ]),
      },
    },
    Examine: {
      fields: { period_name: periodFrom('openmbzdPeriodInfo').period_name },
      checks: [
        ...header,
        ['kh_jzg_sp', '客户第一价值观上级评定不能为空，请填写!'],
        ['kh_jzg_sp_memo', '客户第一价值观具体事例不能为空，请填写!', lacksExampleFor('kh_jzg_sp')],
        ['fd_jzg_sp', '奋斗价值观上级评定不能为空，请填写!'],
        ['fd_sp_memo', '奋斗价值观上级评定具体事例不能为空，请填写!', lacksExampleFor('fd_jzg_sp')],
        ['cx_jzg_sp', '诚信价值观上级评定不能为空，请填写!'],
        ['cx_jzg_sp_memo', '诚信价值观上级评定具体事例不能为空，请填写!', lacksExampleFor('cx_jzg_sp')],
      ],
      readonly: ['kh_jzg', 'kh_jzg_memo', 'fd_jzg', 'fd_memo', 'cx_jzg', 'cx_jzg_memo'],
      lock: 'ended',
      onLoad: correctOnStartPage,
    },
  },
})
