/*
 * Defines a report on an employee's misconduct. Picking the offender fills seven columns at once,
 * three of which are also shown as plain text. The start page and the two approver pages share
 * these fields but differ in the columns they list.
 */
import { textarea, headerChecks, group, person, requestForm, display, checkbox } from '../engine'
import { correctOnStartPage } from '../parts/returned'

const measure = (label: string, control: string) => checkbox(label, { control })

/**
 * Leaves out hsqk, because Apply omits that field; approval appends it for the approvers.
 */
const columns = [
  'wjrxm',
  'wjrbm',
  'wjrbmid',
  'wjrgw',
  'wjrgwid',
  'ktjg',
  'smjg',
  'jcht',
  'pcj',
  'jjkc',
  'wjrempno',
  'wjrempid',
  'wjmemo',
] as const

/**
 * Examine and Examinehr use this same object, so a change here affects both.
 */
const approval = {
  columns: [...columns, 'hsqk'],
  lock: { files: 'submitted' },
  onLoad: correctOnStartPage,
} as const

/** 员工违纪: reports an offender (wjr) and the disciplinary measures. Only approvers enter findings (hsqk). */
export default requestForm({
  title: '员工违纪',
  table: 'oa_hr_ygwj',
  fields: {
    ...person(
      '违纪人',
      {
        wjrxm: 'employee_name',
        wjrempno: 'employee_no',
        wjrempid: 'employee_id',
        wjrbm: 'dep_name',
        wjrbmid: 'dep_id',
        wjrgw: 'dep_station_name',
        wjrgwid: 'dep_station_id',
      },
      { control: 'ryxm', required: '请选择人员姓名!' },
    ),
    wjrempno: display('工号'),
    wjrbm: display('部门'),
    wjrgw: display('岗位'),
    wjmemo: textarea('违纪情况'),
    hsqk: textarea('核实情况'),
    ...group('处理措施', {
      ktjg: measure('口头警告', 'ktjg'),
      smjg: measure('书面警告', 'smjg'),
      jcht: measure('解除合同', 'jcht'),
      pcj: measure('赔偿金', 'pcj'),
      jjkc: measure('奖金扣除', 'jjkc'),
    }),
  },
  checks: headerChecks,
  countersign: 'next',
  pages: { Apply: { columns, omit: ['hsqk'] }, Examine: approval, Examinehr: approval },
})
