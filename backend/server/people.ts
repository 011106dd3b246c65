import { refuse } from './responses'

/** An employee with the one post that he or she holds. */
export type Person = {
  employee_id: number
  employee_no: string
  employee_name: string
  mobile_phone: string
  dep_id: number
  dep_name: string
  /** Code of the department's type. */
  dep_lx: string
  station_id: number
  station_name: string
  /** Type of the post, such as 大区经理. */
  station_lx: string
}

/** The author columns that every table has. */
export const authorship = ({ employee_id, station_id }: Person) => ({
  employee_id,
  employee_stationid: station_id,
})

export const employeeOf = (people: Person[], id: number | undefined): Person =>
  people.find(({ employee_id }) => employee_id === id) ?? refuse(`没有编号为 ${id} 的员工`)

export const personNamed = (people: Person[], name: string): Person =>
  people.find(({ employee_name }) => employee_name === name) ?? refuse(`没有员工${name}`)
