/*
 * Answers look-ups of departments, posts, employees and job candidates, both as functions and as
 * legacy services, and fills the personnel tables through masterData. The two kinds of entry share
 * the helpers at the top, so a change to one filter alters both. Departments and candidates are
 * read from tables, while employee and post rows are built on each request from the firm's people.
 * A post exists here only through the person who holds it.
 */
import { serverFunction } from '../../server/functions/function'
import { modelService, type LegacyCall } from '../../server/legacy/call'
import type { Person } from '../../server/people'
import { refuse } from '../../server/responses'
import { flag, id, nothing, object, optional, text } from '../../server/schema'
import { service, type Firm } from '../../server/service'
import type { Subject } from '../../server/subject'
import type { Row } from '../../server/tables'
import { classesOf } from '../lookups'
import { addPersonnel, joinDate, studyOf } from './personnel'

/**
 * Asks only for people and tables, so functions can pass the firm and legacy services their call.
 * The other look-up helpers are typed the same way.
 */
const departmentsBy = ({ tables }: Pick<Firm, 'people' | 'tables'>, name: string): Row[] =>
  tables.select('pub_dep', [{ FieldName: 'dep_name', OP: 'contains', Value: name }])

/**
 * Flattens a person into the row that pages expect. The department's key goes out twice, as the
 * number dep_id and as the text dep_code, so 3 also appears as '3'. The join date is calculated
 * from the employee's key and not stored.
 */
const employeeRow = (person: Person): Row => ({
  employee_id: person.employee_id,
  employee_no: person.employee_no,
  employee_name: person.employee_name,
  dep_id: person.dep_id,
  dep_code: String(person.dep_id),
  dep_name: person.dep_name,
  dep_station_id: person.station_id,
  dep_station_name: person.station_name,
  join_date: joinDate(person),
})

/**
 * Number and name are joined by a space before the search, so 'A001', a part of the name, or the
 * end of one with the start of the other all match. An empty text is contained in every string and
 * therefore keeps everyone.
 */
const named = (people: Person[], name: string) =>
  people.filter(({ employee_no, employee_name }) => `${employee_no} ${employee_name}`.includes(name))

const employeesBy = ({ people }: Pick<Firm, 'people' | 'tables'>, name: string): Row[] =>
  named(people, name).map(employeeRow)

/** The posts of a type of department, given by its code or its name, and of a type of their own. */
function postsBy(
  { people, tables }: Pick<Firm, 'people' | 'tables'>,
  { in_dep_lx, in_station_lx, in_zj }: { in_dep_lx: string; in_station_lx: string; in_zj: string },
): Row[] {
  // A text that equals a class name is translated into that class's code; one that equals none is
  // taken as the code itself.
  const type = classesOf(tables, 'DEP|LX').find(({ class_name }) => class_name === in_dep_lx)
  const code = type?.class_code ?? in_dep_lx
  // An empty code or post type switches its filter off. The search for in_zj has to come after the
  // mapping, because it runs on the composed label of department, post and holder, and so finds a
  // post by any of the three.
  return people
    .filter(({ dep_lx }) => !code || dep_lx === code)
    .filter(({ station_lx }) => !in_station_lx || station_lx === in_station_lx)
    .map(({ station_id, station_name, employee_name, dep_id, dep_name }) => ({
      dep_station_id: station_id,
      dep_station_memo: `${dep_name} ${station_name}(${employee_name})`,
      dep_id,
      dep_name,
    }))
    .filter(({ dep_station_memo }) => dep_station_memo.includes(in_zj))
}

/** Pages send the numeric ones as numbers or as strings. */
const postFilter = {
  in_dep_id: 'any',
  in_zj_flag: 'any',
  in_zj: 'varchar',
  in_dep_lx: 'varchar',
  in_station_lx: 'varchar',
  in_select_depstationid: 'varchar',
  in_num: 'any',
} as const

/**
 * The department may arrive as a number or as text, hence the conversion: '3' keeps the posts with
 * dep_id 3. Zero, an empty text and a text that is no number all convert to a falsy value and keep
 * every post.
 */
const ofDepartment = (posts: Row[], department: string | number) =>
  posts.filter(({ dep_id }) => !Number(department) || dep_id === Number(department))

/**
 * Builds the same search for either table of candidates. It relies on both having the columns
 * employee_name and mobile_phone, which addPersonnel writes to each.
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

/** Departments, posts, employees and job candidates. */
export default {
  functions: {
    GetDepSelectByZJ: serverFunction({ in_dep_name: 'varchar' }, ({ in_dep_name }, firm) =>
      departmentsBy(firm, in_dep_name),
    ),
    getdepstationselect1: serverFunction(postFilter, (filter, firm) =>
      ofDepartment(postsBy(firm, filter), filter.in_dep_id),
    ),
    GetDepStationSelect3: serverFunction({ ...postFilter, in_dep_name: 'varchar' }, (filter, firm) =>
      ofDepartment(postsBy(firm, filter), filter.in_dep_id).filter(({ dep_name }) =>
        String(dep_name).includes(filter.in_dep_name),
      ),
    ),
    getleaveemployeeselectinfo: serverFunction({ in_zj: 'varchar' }, ({ in_zj }, firm) =>
      employeesBy(firm, in_zj),
    ),
    getryselectnew: serverFunction({ in_zj: 'varchar' }, ({ in_zj }, { people }) =>
      named(people, in_zj).map((person) => ({ ...employeeRow(person), ...studyOf(person) })),
    ),
  },
  services: {
    'organisation/departments': service(nothing, (_, { tables }) => tables.rows('pub_dep')),
    'organisation/employees': service(object({ dep_id: id }), ({ dep_id }, { people }) =>
      people.filter((person) => person.dep_id === dep_id),
    ),
  },
  legacyServices: {
    'Common/Getemployee': service(
      object({ in_employee_name: text }),
      ({ in_employee_name }, call: LegacyCall) => employeesBy(call, in_employee_name),
    ),
    'Common/GetDepSelectByZJ': service(object({ in_dep_name: text }), ({ in_dep_name }, call: LegacyCall) =>
      departmentsBy(call, in_dep_name),
    ),
    'Common/GetDepStationSelect1': service(
      object({ in_dep_lx: text, in_dep_id: id, in_station_lx: text, in_zj: text, ZWTypeNo: optional(id) }),
      (filter, call: LegacyCall) => postsBy(call, filter),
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
    /** The firm's departments are all direct children of its root, which has the key 0. */
    'WorkFlow/GetDepartTree': service(object({ deptID: id }), ({ deptID }, { tables }: LegacyCall) => {
      // Each department is given the same four fields as the root below, with an empty list of
      // children, so a page can walk both levels alike.
      const departments = tables
        .rows('pub_dep')
        .map(({ dep_id, dep_name }) => ({ deptID: dep_id, deptName: dep_name, sortLevel: 1, childs: [] }))
      // Key 0 is falsy and asks for the whole tree. The root is made up here and has no row in
      // pub_dep.
      if (!deptID) return { deptID: 0, deptName: '公司', sortLevel: 0, childs: departments }
      // Any other key yields that one department without children; a key that no department has is
      // refused.
      return departments.find((department) => department.deptID === deptID) ?? refuse('没有此部门')
    }),
    'UserSelect/GetUserList': service(
      object({ deptId: id, jzUser: flag }),
      ({ deptId }, { people }: LegacyCall) =>
        people
          .filter(({ dep_id }) => dep_id === deptId)
          .map(({ employee_id, employee_name, station_name }) => ({
            userID: employee_id,
            userName: employee_name,
            stationName: station_name,
          })),
    ),
  },
  // The people are passed along because the sample relatives are attached to the first of them.
  masterData: ({ tables, people }) => addPersonnel(tables, people),
} satisfies Subject
