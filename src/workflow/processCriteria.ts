/** Search criteria for the user's processes. */
export interface Criteria {
  flow_type_id: string | number
  flow_type_name: string
  /** The flow that a process is an instance of. */
  flowid: string | number
  flow_name: string
  flow_title: string
  creator_employee_name: string
  flow_fileno: string
  /** The first and the last day of creation. */
  flow_createtime_start: string
  flow_createtime_end: string
}

export const noCriteria = (): Criteria => ({
  flow_type_id: '',
  flow_type_name: '',
  flowid: '',
  flow_name: '',
  flow_title: '',
  creator_employee_name: '',
  flow_fileno: '',
  flow_createtime_start: '',
  flow_createtime_end: '',
})

/** The "all" option in the lists of types and flows. */
export const every = '全部'
