/*
 * Saves an employee's yearly tax deduction record and later sets its status. The save returns the
 * record's key, with which the second function finds the row again. Both work only on rows of the
 * requesting employee.
 */
import { serverFunction, type Functions } from '../../server/functions/function'
import { refuse } from '../../server/responses'
import { ownRow } from './owned'

const [table, key] = ['oa_employee_tax_info', 'oa_employee_tax_info_id']

export const deductionFunctions: Functions = {
  /** An employee has one record a year, which a save without a key finds too. */
  pro_oa_employee_tax_info_edit: serverFunction(
    {
      in_oa_employee_tax_info_id: 'int',
      in_employee_id: 'int',
      in_year: 'int',
      in_is_only: 'int',
      in_ft_fs: 'varchar',
      in_ft_je: 'int',
    },
    (values, call) => {
      const { in_oa_employee_tax_info_id: id, in_employee_id: employee_id, in_year: info_year } = values
      // The search and the insert below use the sent employee_id, so it must be the caller's.
      if (employee_id !== call.user.employee_id) refuse('只能办理本人的资料')
      if (!info_year) refuse('请选择申报年度')
      // A missing or zero key leads to a search by employee and year, then to a new row with
      // status 0. Two saves without a key for 2024 thus fill the same row.
      const record = id
        ? ownRow(call, table, key, id)
        : (call.tables
            .rows(table)
            .find((row) => row.employee_id === employee_id && row.info_year === info_year) ??
          call.tables.insert(table, key, { employee_id, status: 0 }))
      // The status is not among these columns, so saving again leaves it as it was.
      Object.assign(record, {
        info_year,
        is_only: values.in_is_only,
        ft_fs: values.in_ft_fs,
        ft_je: values.in_ft_je,
      })
      return { out_oa_employee_tax_info_id: record[key] }
    },
  ),
  pro_oa_employee_tax_info_yes: serverFunction(
    { in_oa_employee_tax_info_id: 'int', in_status: 'int', in_makeman: 'varchar' },
    ({ in_oa_employee_tax_info_id: id, in_status: status, in_makeman: makeman }, call) => {
      Object.assign(ownRow(call, table, key, id), { status, makeman })
      return {}
    },
  ),
}
