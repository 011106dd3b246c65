import { area, filed, group, person, requestForm, shown, tick } from '../engine'

/** A stored value other than 0 and 1 goes back as it is until its box is changed. */
const measure = (label: string, control: string) => ({ ...tick(label, { control }), parse: undefined })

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

const approval = { columns: [...columns, 'hsqk'], lock: { files: 'submitted' } } as const

/** 员工违纪: reports an offender (wjr) and the measures against him. Only approvers write their findings (hsqk). */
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
      { control: 'ryxm', missing: '请选择人员姓名!' },
    ),
    wjrempno: shown('工号'),
    wjrbm: shown('部门'),
    wjrgw: shown('岗位'),
    wjmemo: area('违纪情况'),
    hsqk: area('核实情况'),
    ...group('处理措施', {
      ktjg: measure('口头警告', 'ktjg'),
      smjg: measure('书面警告', 'smjg'),
      jcht: measure('解除合同', 'jcht'),
      pcj: measure('赔偿金', 'pcj'),
      jjkc: measure('奖金扣除', 'jjkc'),
    }),
  },
  checks: filed,
  countersign: 'next',
  pages: { Apply: { columns, without: ['hsqk'] }, Examine: approval, Examinehr: approval },
})
