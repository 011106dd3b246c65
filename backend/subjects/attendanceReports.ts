/*
 * Reports punches for a date range, either for a department or for one employee. Each query
 * supplies a test for people; the shared lookup joins the matching people with their punches, and
 * `select` then narrows the columns. The legacy services run the same queries wrapped by
 * `ofPunches`, so a change to a query reaches both interfaces.
 */
import { serverFunction } from '../server/functions/function'
import type { Person } from '../server/people'
import { id, object, text } from '../server/schema'
import { service, type Firm } from '../server/service'
import type { Subject } from '../server/subject'
import { select, type Row } from '../server/tables'
import { withPhotos } from './photos'

type Days = Record<'in_day1' | 'in_day2', string>
type Staff = Pick<Firm, 'tables' | 'people'>

/** The punches of the given people in a date range, newest first. */
function punches(
  { in_day1, in_day2 }: Days,
  { tables, people }: Staff,
  isMeant: (person: Person) => boolean,
): Row[] {
  // Serves both as the filter for punches and as the source of the names joined to them. Its keys
  // are numbers, hence the conversions below.
  const names = new Map(
    people
      .filter(isMeant)
      .map(({ employee_id, employee_name, dep_name }) => [employee_id, { employee_name, dep_name }]),
  )
  // Both days are included and compared as text. Each result is a new object, so stored punches
  // stay unchanged, and a punch's own columns win over the person's. Newest first relies on the
  // table holding the punches oldest first.
  return tables
    .rows('oa_work_inout')
    .filter(
      ({ employee_id, work_date }) =>
        names.has(Number(employee_id)) && String(work_date) >= in_day1 && String(work_date) <= in_day2,
    )
    .map((punch) => Object.assign({}, names.get(Number(punch.employee_id)), punch))
    .toReversed()
}

const columns =
  'oa_work_inout_id work_date in_work_time in_flag in_work_addr out_work_time out_flag out_work_addr'

/**
 * An empty name matches everyone in the department, since every string includes the empty one.
 */
const ofDepartment = (asked: Days & { in_dep_id: number; in_employee_name: string }, firm: Staff) =>
  select(
    punches(
      asked,
      firm,
      ({ dep_id, employee_name }) =>
        dep_id === asked.in_dep_id && employee_name.includes(asked.in_employee_name),
    ),
    `employee_name dep_name ${columns}`,
  )

/** The legacy server identifies a user by id. */
const ofEmployee = (asked: Days & { in_employee_no: string }, firm: Staff) =>
  select(
    punches(asked, firm, ({ employee_no, employee_id }) =>
      [employee_no, String(employee_id)].includes(asked.in_employee_no),
    ),
    columns,
  )

const ofPunches = withPhotos('oa_work_inout_id', '上班签到', '下班签退')

const days = { in_day1: 'varchar', in_day2: 'varchar' } as const

export default {
  functions: {
    getoadepkqInfo1: serverFunction({ in_dep_id: 'int', in_employee_name: 'varchar', ...days }, ofDepartment),
    GetOAMyKQInfo: serverFunction({ in_employee_no: 'varchar', ...days }, ofEmployee),
  },
  legacyServices: {
    'mybf/GetOADepKQInfo': service(
      object({ in_dep_id: id, in_employee_name: text, in_day1: text, in_day2: text }),
      ofPunches(ofDepartment),
    ),
    'mybf/GetOAMyKQInfo': service(
      object({ in_employee_no: text, in_day1: text, in_day2: text }),
      ofPunches(ofEmployee),
    ),
  },
} satisfies Subject
