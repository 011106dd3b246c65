import type { Row } from '../../core/api/answers'
import { ofColumns, type TypeName } from '../../core/api/procedures'
import type { Form } from '../engine'

/** The applicant's department and post, regardless of who is saving. */
export const applicantsPost = ({ record }: Pick<Form, 'record'>) => ({
  dep_id: record.employeeDeptID,
  dep_station_id: record.employeeStationID,
})

/** The applicant under the column names that procedures use. The department code is never available. */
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
 * Builds the parameters of a request's procedure. The first column is the request's key; each of the others
 * is a form field or, failing that, a column of the applicant.
 */
export function requestParameters(columns: Readonly<Record<string, TypeName>>) {
  const [key = ''] = Object.keys(columns)
  return (record: Row) =>
    ofColumns(columns, { ...applicantColumns(record), ...record, [key]: record.buzPKID })
}
