/*
 * Maps request paths to searches for employees, departments, posts and candidates. The first three
 * go through functions that take the whole call, while candidates are selected straight from their
 * tables. GetLYGWList reuses the search for posts with blank types and its memo text as in_zj. One
 * path differs in returning a single candidate, found by key and wrapped in baseInfo.
 */
import { departmentsBy, employeesBy, postsBy } from '../functions/organisation'
import { service } from '../service'
import { id, object, optional, text } from '../shape'
import { modelService, type FirstCall, type FirstService } from './call'

/**
 * Makes a search service for the given table. It serves two tables, and both need the columns
 * employee_name and mobile_phone, which are matched by a part of their text.
 */
const candidatesIn = (table: string) =>
  modelService(
    object({ employee_name: text, mobile_phone: text }),
    ({ employee_name, mobile_phone }, { tables }) =>
      tables.select(table, [
        { FieldName: 'employee_name', OP: 'contains', Value: employee_name },
        { FieldName: 'mobile_phone', OP: 'contains', Value: mobile_phone },
      ]),
  )

/** Departments, posts, employees and those who want to be employed. */
export const organisationServices: Record<string, FirstService> = {
  'Common/Getemployee': service(object({ in_employee_name: text }), ({ in_employee_name }, call: FirstCall) =>
    employeesBy(call, in_employee_name),
  ),
  'Common/GetDepSelectByZJ': service(object({ in_dep_name: text }), ({ in_dep_name }, call: FirstCall) =>
    departmentsBy(call, in_dep_name),
  ),
  'Common/GetDepStationSelect1': service(
    object({ in_dep_lx: text, in_dep_id: id, in_station_lx: text, in_zj: text, ZWTypeNo: optional(id) }),
    (filter, call: FirstCall) => postsBy(call, filter),
  ),
  'Common/GetLYGWList': modelService(object({ dep_station_memo: text }), ({ dep_station_memo }, call) =>
    postsBy(call, { in_dep_lx: '', in_station_lx: '', in_zj: dep_station_memo }),
  ),
  'Common/GetMSPGList': candidatesIn('oa_hr_mspg'),
  'Common/GetMSRYList': candidatesIn('pub_employee_recuit'),
  'Common/GetEmployeeRecuitInfo': modelService(
    object({ pub_employee_recuit_id: id }),
    ({ pub_employee_recuit_id }, { tables }) => ({
      baseInfo: tables.get('pub_employee_recuit', 'pub_employee_recuit_id', pub_employee_recuit_id),
    }),
  ),
}
