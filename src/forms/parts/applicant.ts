import type { Form } from '../engine'

/** The applicant's department and post, regardless of who is saving. */
export const applicantsPost = ({ record }: Pick<Form, 'record'>) => ({
  dep_id: record.employeeDeptID,
  dep_station_id: record.employeeStationID,
})
