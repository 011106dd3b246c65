import { dayText, timeText } from '../../server/dates'
import { serverFunction, type Parameters } from '../../server/functions/function'
import { fractionalInt, withTypeAliases } from '../../server/functions/parameters'
import { tableProcedure } from '../../server/functions/tables'
import type { Row } from '../../server/tables'

const parameters: Parameters = {
  in_oa_client_visit_id: 'int',
  in_visit_start_time: 'datetime',
  in_visit_end_time: 'datetime',
  in_dep_station_id: 'int',
  in_dep_station_memo: 'varchar',
  in_dep_id: 'int',
  in_dep_name: 'varchar',
  in_unit_id: 'int',
  in_unit_name: 'varchar',
  in_unit_lx: 'varchar',
  in_client_name: 'varchar',
  in_visit_result: 'varchar',
  in_client_idea: 'varchar',
  in_market_memo: 'varchar',
  in_gps_address: 'varchar',
  in_gps_jd: fractionalInt,
  in_gps_wd: fractionalInt,
  in_unit_mb: 'varchar',
  in_client_id: 'int',
  in_employee_id: 'int',
  in_employee_name: 'varchar',
  in_employee_no: 'varchar',
}

/** Each save sends its own time twice: a visit begins with the first, and ends with the last. */
function keepStart(visit: Row) {
  visit.visit_time ??= visit.visit_start_time ?? null
  visit.visit_start_time = visit.visit_time
}

const saving = (further: Parameters) =>
  tableProcedure('oa_client_visit', { ...parameters, ...further }, { afterWrite: keepStart })

export const saveVisit = saving({})
export const saveWithWay = saving({ in_visit_way: 'varchar' })
export const saveWithNotes = saving({
  in_visit_way: 'varchar',
  in_medicine_msg: 'varchar',
  in_stopmedicine_msg: 'varchar',
})

/** The rules for visits that each department goes by; 1, 4 and 5 are those of the medical ones. */
const codes: Record<string, number> = { 江苏省区: 1, 商务部: 2, 浙江省区: 3, 人事行政部: 4, 市场部: 5 }

export const departmentCode = serverFunction({ in_id: 'int' }, ({ in_id }, { tables }) => ({
  out_is: codes[String(tables.get('pub_dep', 'dep_id', in_id).dep_name)] ?? 0,
}))

/** Whether an employee has a filing in force, and whether they began a visit less than 15 minutes ago. */
export const filingCheck = serverFunction(
  { 'in_employee_id ': withTypeAliases('int', 'integer') },
  ({ 'in_employee_id ': employee }, { tables }) => {
    const own = (table: string) => tables.rows(table).filter(({ employee_id }) => employee_id === employee)
    const today = dayText(new Date())
    const isInForce = ({ end_flag, start_date, end_date }: Row) =>
      end_flag === 1 && String(start_date) <= today && today <= String(end_date || today)
    const earliest = timeText(new Date(Date.now() - 15 * 60_000))
    return {
      ba_flag: Number(own('oa_xs_khbfss').some(isInForce)),
      a15_flag: Number(own('oa_client_visit').some(({ make_date }) => String(make_date) > earliest)),
    }
  },
)
