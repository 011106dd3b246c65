/*
 * Builds the part of a form definition that resignation and dismissal have in common, with the
 * wording taken from `kind`. The approvers' fields belong to that definition, and
 * `hiddenFromApplicant` is the same set made invisible, for an applicant's page to lay over it.
 */
import {
  textarea,
  choice,
  date,
  headerChecks,
  group,
  text,
  checkbox,
  withOptions,
  type Fields,
  type Form,
} from '../../engine'
import { employeeColumns, employeeFields, joinDateFields, onJoinDateChange } from './employee'

/**
 * Each of these names also stands in `columns` below; a new field needs both entries to be stored.
 */
const approversFields = {
  ...group('访谈记录', {
    talk_xs: choice('访谈形式', { control: 'ftpicker', items: ['电话访谈', '面谈'] }),
    talk_date: date('访谈日期', { control: 'ftsjpicker' }),
    talk_man: text('访谈人'),
    talk_memo: textarea('访谈内容'),
    leave_status: text('离职状态'),
    leave_gone: text('离职去向'),
    superior_manage: textarea('上级管理情况'),
    suggest_memo: textarea('意见建议'),
  }),
  ...group('离职办理', {
    sp_date: date('最终离职日期', { control: 'zzlzsjpicker' }),
    place_man: text('交接人'),
    place_status: checkbox('已完成交接', { control: 'jjzt' }),
    oa_flag: checkbox('关闭OA账号', { control: 'closeoa' }),
  }),
}

/** The approvers' fields are hidden from the applicant, but still sent with each save. */
export const hiddenFromApplicant: Fields = withOptions(approversFields, { visible: () => false })

/** Shared by resignation (离职) and dismissal (辞退): one table, in which `leave_class` tells them apart. */
export function leaving(kind: '离职' | '辞退') {
  const title = `${kind}申请`
  return {
    title,
    table: 'oa_hr_leave',
    fields: {
      ...employeeFields('lz', '人员姓名', { copies: ['join_date'] }),
      ...joinDateFields,
      leave_reason: textarea(`${kind}原因`),
      apply_date: date(`申请${kind}日期`, { control: 'lzsjpicker' }),
      ...approversFields,
    },
    columns: [
      ...employeeColumns('lz'),
      'join_date',
      'talk_man',
      'talk_xs',
      'leave_status',
      'oa_flag',
      'leave_gone',
      'suggest_memo',
      'talk_memo',
      'place_man',
      'place_status',
      'apply_date',
      'sp_date',
      'talk_date',
      'superior_manage',
      'leave_reason',
    ],
    // The stored class is the title itself, `离职申请` or `辞退申请`, so rewording the title would also
    // change what is saved.
    extraColumns: () => ({ leave_class: title }),
    checks: [
      ...headerChecks,
      ['lz_employee_name', '请选择人员姓名!'],
      ['leave_reason', `请填写${kind}原因!`],
      ['apply_date', `请选择${kind}申请日期!`],
    ],
    // The title doubles as the subject: a resignation whose join date is set to 2020-03-02 gets
    // the applicant's name followed by `离职申请(2020-03-02)`.
    onChange: (form: Pick<Form, 'record'>, field: string) => onJoinDateChange(form, field, title),
    countersign: 'next',
  } as const
}
