import type { Row } from '../../core/api/answers'
import { ofColumns, type TypeName } from '../../core/api/procedures'
import type { Form } from '../engine'

/** The applicant's department and post, whoever saves. */
export const applicantsPost = ({ record }: Pick<Form, 'record'>) => ({
  dep_id: record.employeeDeptID,
  dep_station_id: record.employeeStationID,
})

/** The applicant under the names that procedures have for him. No page knows his department's code. */
const applicantColumns = (record: Row): Row => ({
  dep_id: record.employeeDeptID,
  dep_name: record.employeeDeptName,
  dep_code: '',
  dep_station_id: record.employeeStationID,
  dep_station_name: record.employeeStationName,
  dep_station_memo: record.employeeStationName,
  employee_id: record.employeeID,
  employee_no: record.employeeNO,
  employee_name: record.employeeName,
})

/**
 * The parameters of a request's procedure, by their columns. The first is the request's key;
 * each other is a field of the form or, failing that, a column of the applicant.
 */
export function requestParameters(columns: Readonly<Record<string, TypeName>>) {
  const [key = ''] = Object.keys(columns)
  return (record: Row) =>
    ofColumns(columns, { ...applicantColumns(record), ...record, [key]: record.buzPKID })
}
