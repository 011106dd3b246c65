/*
 * Assembles criteria pages that work against two servers. `inBothGenerations` calls a builder once
 * for each server; the builder combines fields, a `loadInitial` that goes through `currentUser`,
 * and a `toResult` made by `resultOf`. Because `currentUser` gives both servers' users the same
 * shape, the rest needs few differences between the two.
 */
import type { Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { formatDate, today } from '../../core/utils/dates'
import { getMyInfo } from '../../core/legacy/server'
import { commonOpeners, newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { date, hiddenKey, rowPicker, display, text, type Fields } from '../../fields'
import { assertComplete } from '../../fields/assertions'
import { criteria, type Criteria } from '../engine/criteria'
import { renamed, type ReportContext } from '../engine/sources'

/** Building blocks for the criteria pages of the visit and attendance reports, legacy and current. */

export const yesterday = () => formatDate(Date.now() - 86_400_000, 'yyyy-MM-dd')

export const visitDay = (control: string) =>
  date('拜访日期', { control, initial: today, required: '请选择拜访日期！' })
/**
 * `initial` is passed on as a function, not called here, so the date isn't fixed when the module
 * loads. `yesterday` fits as an alternative.
 */
export const firstDay = (control: string, initial = today) =>
  date('开始日期', { control, initial, required: '请选择开始日期！' })
export const lastDay = (control: string) =>
  date('结束日期', { control, initial: today, required: '请选择结束日期！' })

/** The signed-in user from the legacy or the current server, in one shape. */
async function currentUser({ api }: ReportContext, legacy: boolean) {
  if (legacy) {
    const user = await getMyInfo()
    // `userID` fills `no`, which the other branch takes from `employeeNO`, not from an employee
    // id.
    return user && { no: user.userID, name: user.userChnName, dep: user.deptID, depName: user.deptName }
  }
  const user = await signedInUser(api)
  return (
    user && {
      no: user.employeeNO,
      name: user.employeeName,
      dep: user.employeeDeptID,
      depName: user.employeeDeptName,
    }
  )
}

/** Builds a result from the opener's `selectnum` and the named fields; `in_day1:in_day` renames one. */
export const resultOf =
  (names: readonly string[]): Criteria['toResult'] =>
  (record, { selectnum }) => {
    // The check needs the names under which the record holds its values, so everything up to the
    // colon is cut off: `in_employee_no:employeeno` is checked as `employeeno`.
    assertComplete(
      record,
      names.map((name) => name.replace(/.*:/, '')),
    )
    return { selectnum, ...renamed(record, names) }
  }

/**
 * `qelselect` gets the variant for the current server and `select` the legacy one. The `days`
 * fields given to the builders below are shared by both.
 */
const inBothGenerations = (create: (legacy: boolean) => Criteria) =>
  criteria({ qelselect: create(false), select: create(true) })

/** A department, by default the user's, and an optional employee name. */
export const department = (legacy: boolean) => ({
  fields: {
    ...rowPicker(
      '部门',
      { in_dep_name: 'dep_name', in_dep_id: 'dep_id' },
      {
        opener: (legacy ? commonOpeners : newcommonOpeners).openmDept,
        // The legacy picker is opened with `own`, the user's department, whatever has been chosen
        // since; the current one with the department now in the field. The last argument also
        // differs in type, number against string.
        args: ({ own, in_dep_id }) => [legacy ? own : in_dep_id, 'depselect', legacy ? 0 : '0'],
      },
      { control: 'depselect', noKey: 0 },
    ),
    in_employee_name: text('姓名', { placeholder: '不填则查询全部' }),
  },
  async loadInitial(context: ReportContext): Promise<Row | undefined> {
    const user = await currentUser(context, legacy)
    // The department id is stored twice because the picker overwrites `in_dep_id` but not `own`.
    // Without a user, no initial values are returned.
    return user && { own: user.dep, in_dep_id: user.dep, in_dep_name: user.depName }
  },
})

/** Criteria of a department's records. */
export const departmentCriteria = (callback: string, days: Fields, resultFields: readonly string[]) =>
  inBothGenerations((legacy) => {
    // Fields and `loadInitial` come from one call, so the picker and the user's data belong to the
    // same server.
    const { fields, loadInitial } = department(legacy)
    return { callback, fields: { ...fields, ...days }, loadInitial, toResult: resultOf(resultFields) }
  })

/** Criteria of the user's own records. */
export const ownCriteria = (callback: string, days: Fields, resultFields: readonly string[]) =>
  inBothGenerations((legacy) => ({
    callback,
    fields: { employeename: display('姓名'), employeeno: hiddenKey(), ...days },
    async loadInitial(context) {
      const user = await currentUser(context, legacy)
      // `employeeno` isn't shown to the user, but `toResult` returns it as `in_employee_no`, so it
      // has to be filled here.
      return user && { employeeno: user.no, employeename: user.name }
    },
    toResult: resultOf(['in_employee_no:employeeno', ...resultFields]),
  }))
