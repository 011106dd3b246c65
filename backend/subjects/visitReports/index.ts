/*
 * Answers the reports on visits and co-visits: by department, by person, by gift and as counts.
 * Each query first picks the staff, then madeBy keeps the records they began within the days asked
 * for, and select cuts the result to the columns of the page. The procedures and the legacy
 * services share these queries; most of the services also attach photos. Records come from
 * recorded, which joins the made-up past with what users have entered.
 */
import { serverFunction } from '../../server/functions/function'
import { optionalParameter } from '../../server/functions/parameters'
import type { LegacyCall } from '../../server/legacy/call'
import type { Person } from '../../server/people'
import { id, object, text } from '../../server/schema'
import { service, type Firm } from '../../server/service'
import type { Subject } from '../../server/subject'
import { select, type Row } from '../../server/tables'
import { withPhotos } from '../photos'
import { recorded } from './past'

type Days = readonly [first: string, last: string]
type Department = { in_dep_id: number; in_employee_name: string }

/**
 * The name may be just a part, and an empty one matches the whole department.
 */
const staffOf = ({ in_dep_id, in_employee_name }: Department, { people }: Firm) =>
  people.filter(
    ({ dep_id, employee_name }) => dep_id === in_dep_id && employee_name.includes(in_employee_name),
  )

/** The records that the given people began in a date range, each with its author's name. */
const madeBy = (staff: Person[], records: Row[], start: string, [first, last]: Days): Row[] =>
  records.flatMap((record) => {
    // Ids are compared as numbers because a record may hold its author's as text. A record whose
    // author is not among the staff is dropped.
    const author = staff.find(({ employee_id }) => employee_id === Number(record.employee_id))
    // Cutting the time down to its day makes the last day count in full; with the time left on, a
    // visit on that day would sort after it and be lost.
    const day = String(record[start]).slice(0, 10)
    // The spread makes a copy, which is why visits and coVisits may add fields with Object.assign
    // without touching stored rows.
    return author && first <= day && day <= last ? { ...record, employee_name: author.employee_name } : []
  })

/** A visit is valid once it has a photo. */
const visits = (staff: Person[], days: Days, firm: Firm): Row[] =>
  madeBy(staff, recorded(firm, 'visit'), 'visit_start_time', days).map((visit) =>
    Object.assign(visit, {
      status: Math.sign(firm.files.of(String(visit.oa_client_visit_id), '客户拜访').length),
    }),
  )

/**
 * xf_id repeats the key under the name that the co-visit columns and the photo lookup use.
 */
const coVisits = (staff: Person[], days: Days, firm: Firm): Row[] =>
  madeBy(staff, recorded(firm, 'visit_assist'), 'start_date', days).map((coVisit) =>
    Object.assign(coVisit, { xf_id: coVisit.oa_client_visit_assist_id }),
  )

/**
 * status is not in this list: departmentVisits adds it for the procedure, and the legacy service
 * narrows the rows again to drop it.
 */
const visitColumns = `oa_client_visit_id oa_client_visit_assist_id unit_name employee_name client_name visit_start_time
  visit_end_time assist_dep_statioin_memo visit_result client_idea market_memo gps_address`
const coVisitColumns = `xf_id visit_kh employee_name assist_dep_statioin_memo start_date end_date gr_xx ly yy_cl kh_gx
  cp_zs sl_jq find_question better_way assist_jg gps_address`

/**
 * One day is asked for, so it serves as both ends of the range.
 */
const departmentVisits = (asked: Department & { in_day: string }, firm: Firm) =>
  select(visits(staffOf(asked, firm), [asked.in_day, asked.in_day], firm), `${visitColumns} status`)

const departmentCoVisits = (asked: Department & Record<'in_day1' | 'in_day2', string>, firm: Firm) =>
  select(coVisits(staffOf(asked, firm), [asked.in_day1, asked.in_day2], firm), coVisitColumns)

/** One person's day, with its co-visits mapped to visit columns. The legacy server identifies a user by id. */
function ownVisits({ in_employee_no, in_day }: Record<'in_employee_no' | 'in_day', string>, firm: Firm) {
  // The same parameter may hold an employee number or an id, so both are tried as text.
  const staff = firm.people.filter(({ employee_no, employee_id }) =>
    [employee_no, String(employee_id)].includes(in_employee_no),
  )
  // Co-visits carry other names for place, times and result; these copies let them pass through
  // visitColumns beside the visits.
  const accompanied = coVisits(staff, [in_day, in_day], firm).map((row) =>
    Object.assign(row, {
      unit_name: row.visit_kh,
      visit_start_time: row.start_date,
      visit_end_time: row.end_date,
      visit_result: row.assist_jg,
    }),
  )
  // Visits come first and co-visits after them, so the list as a whole is not in order of time.
  return select([...visits(staff, [in_day, in_day], firm), ...accompanied], visitColumns)
}

function gifts(visitor: number, days: Days, firm: Firm) {
  const staff = firm.people.filter(({ employee_id }) => employee_id === visitor)
  // A visit without a gift name gave no gift and is left out.
  const given = visits(staff, days, firm).filter(({ lp_name }) => lp_name)
  return select(given, 'unit_name visit_start_time client_name lp_name lp_num lp_je')
}

const counts = serverFunction(
  {
    in_lx: 'varchar',
    in_dep_id: 'int',
    in_start_date: 'varchar',
    in_end_date: 'varchar',
    in_employee_name: 'varchar',
  },
  (asked, firm) =>
    staffOf(asked, firm).map((person) => {
      // Asking person by person gives a row with zeros to those who made no visit. A visit's
      // status is 1 with any number of photos and 0 with none, so valid_num counts visits, not
      // photos.
      const made = visits([person], [asked.in_start_date, asked.in_end_date], firm)
      const { employee_name, station_name } = person
      return {
        employee_name,
        station_name,
        visit_num: made.length,
        valid_num: made.filter(({ status }) => status).length,
      }
    }),
)

const days = { in_day1: 'varchar', in_day2: 'varchar' } as const
/**
 * Photos are looked up by this column, so it must still be in the rows after select has narrowed
 * them.
 */
const ofVisits = withPhotos('oa_client_visit_id', '客户拜访')

/**
 * The gift list takes its person from a parameter in the procedure, but from the signed-in user in
 * the legacy service.
 */
export default {
  functions: {
    getoaclientvisittj: counts,
    GetOADepBFInfo: serverFunction(
      {
        in_dep_id: optionalParameter('int'),
        in_day: optionalParameter('varchar'),
        in_employee_name: optionalParameter('varchar'),
      },
      departmentVisits,
    ),
    getoadepxfInfo1: serverFunction(
      { in_dep_id: 'int', ...days, in_employee_name: 'varchar' },
      departmentCoVisits,
    ),
    GetOAMyBFInfo: serverFunction({ in_employee_no: 'varchar', in_day: 'varchar' }, ownVisits),
    getoamyclientvisitlpinfo: serverFunction({ in_makeman_id: 'int', ...days }, (asked, firm) =>
      gifts(asked.in_makeman_id, [asked.in_day1, asked.in_day2], firm),
    ),
  },
  legacyServices: {
    'mybf/GetOADepBFInfo': service(
      object({ in_dep_id: id, in_day: text, in_employee_name: text }),
      ofVisits((asked, firm) => select(departmentVisits(asked, firm), visitColumns)),
    ),
    'mybf/GetOADepXFInfo': service(
      object({ in_dep_id: id, in_day1: text, in_day2: text, in_employee_name: text }),
      withPhotos('xf_id', '客户协访')(departmentCoVisits),
    ),
    'mybf/GetOAMyBFInfo': service(object({ in_employee_no: text, in_day: text }), ofVisits(ownVisits)),
    'mybf/GetOAMyClientVisitLPINFO': service(
      object({ in_day1: text, in_day2: text }),
      (asked, call: LegacyCall) => gifts(call.user.employee_id, [asked.in_day1, asked.in_day2], call),
    ),
  },
} satisfies Subject
