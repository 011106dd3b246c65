import type { Form } from '../engine'

/** The applicant's department and post, whoever saves. */
export const applicantsPost = ({ record }: Pick<Form, 'record'>) => ({
  dep_id: record.employeeDeptID,
  dep_station_id: record.employeeStationID,
})
