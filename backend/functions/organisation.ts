/*
 * Finds departments, posts and employees by a searched text and shapes them as rows for selection
 * fields. Posts are not read from a table: each person yields one, so a post appears once for
 * every holder. The helpers take only people and tables, which lets the functions at the end pass
 * their whole call on as the firm.
 */
import type { Person } from '../firm/people'
import { joinDate, studyOf } from '../firm/personnel'
import type { Row, Tables } from '../tables'
import { serverFunction, type ServerFunction } from './function'
import { classesOf } from './lookups'

interface Firm {
  people: Person[]
  tables: Tables
}

export const departmentsBy = ({ tables }: Firm, name: string): Row[] =>
  tables.select('pub_dep', [{ FieldName: 'dep_name', OP: 'contains', Value: name }])

/**
 * The department's id serves as its code too, once as it stands and once as text.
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
 * Number and name are searched as one text, so "12 Li" finds number 12 with a name that starts
 * with Li. An empty text finds everyone.
 */
const named = (people: Person[], name: string) =>
  people.filter(({ employee_no, employee_name }) => `${employee_no} ${employee_name}`.includes(name))

export const employeesBy = ({ people }: Firm, name: string): Row[] => named(people, name).map(employeeRow)

/** The posts of a type of department, given by its code or its name, and of a type of their own. */
export function postsBy(
  { people, tables }: Firm,
  { in_dep_lx, in_station_lx, in_zj }: { in_dep_lx: string; in_station_lx: string; in_zj: string },
): Row[] {
  // Reading the classes refuses the whole call if none carries this flag, even when no type was
  // asked for.
  const type = classesOf(tables, 'DEP|LX').find(({ class_name }) => class_name === in_dep_lx)
  // A text that is no class name is taken as the code itself. If a class named A has the code 3,
  // both "A" and "3" lead to 3; an empty text stays empty and lets all types through.
  const code = type?.class_code ?? in_dep_lx
  // The searched text is compared last because it is looked for in the composed memo, which holds
  // department, post and holder.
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

/** Pages write the numbers among these as numbers or as texts. */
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
 * An empty text, 0 and "0" all become 0 and keep every post, while "12" keeps those whose dep_id
 * is the number 12.
 */
const ofDepartment = (posts: Row[], department: string | number) =>
  posts.filter(({ dep_id }) => !Number(department) || dep_id === Number(department))

/** Departments, their posts and their people. */
export const organisationFunctions: Record<string, ServerFunction> = {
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
}
